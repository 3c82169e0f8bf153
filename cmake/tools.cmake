# ccache and mold make a second build short; both are optional.
find_program(CCACHE ccache)
if(CCACHE)
    # The same file compiled in another checkout or build folder is found again.
    set(launcher ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
        CCACHE_SLOPPINESS=time_macros,pch_defines ${CCACHE})
    set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
    set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
endif()
find_program(MOLD mold)
if(MOLD)
    # Without read-only relocations: mold 1.10 lets them begin on a page that isn't mapped when thread-local
    # variables happen to end one, and such a program doesn't start.
    add_link_options(-fuse-ld=mold -Wl,-z,norelro)
endif()

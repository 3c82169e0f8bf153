# Two thirds of a file's compile time would go into the standard headers, so they are compiled once.
#
# The result lies in the cache folder under a hash of all that it depends on. Every checkout and build folder with the
# same compiler and flags therefore compiles with the same command line, and ccache shares their files. Files still
# include what they use: another compiler builds them without this, and so does the sanitized build, which proves it.
#
# A target with the property IS_TEST gets the test library precompiled too.
function(precompile name)
    set(text "")
    foreach(header ${ARGN})
        file(READ ${CMAKE_SOURCE_DIR}/cmake/precompiled/${header} more)
        string(APPEND text "${more}")
        set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS cmake/precompiled/${header})
    endforeach()
    string(TOUPPER ${CMAKE_BUILD_TYPE} type)
    separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}} -std=c++${CMAKE_CXX_STANDARD}")
    list(APPEND flags ${code_options})
    set(needed clang-19 libstdc++-*-dev libc6-dev linux-libc-dev libgtest-dev libgmock-dev)
    execute_process(COMMAND dpkg-query -W ${needed} OUTPUT_VARIABLE packages ERROR_QUIET)
    # The list of a package's files is written when it is installed or upgraded: then the headers are compiled anew.
    foreach(package ${needed})
        file(GLOB lists /var/lib/dpkg/info/${package}.list /var/lib/dpkg/info/${package}:*.list)
        set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${lists})
    endforeach()
    string(SHA1 hash "${CMAKE_CXX_COMPILER};${CMAKE_CXX_COMPILER_VERSION};${flags};${packages};${text}")

    set(cache $ENV{HOME}/.cache)
    if(DEFINED ENV{XDG_CACHE_HOME})
        set(cache $ENV{XDG_CACHE_HOME})
    endif()
    set(folder ${cache}/gorvan/precompiled/${hash})
    set(header ${folder}/${name}.h)
    file(LOCK ${folder} DIRECTORY GUARD FUNCTION)
    # ccache reads the sum in place of the large file. It is written last, so it also says that the rest is whole.
    if(NOT EXISTS ${header}.pch.sum)
        file(WRITE ${header} "${text}")
        execute_process(COMMAND ${CMAKE_CXX_COMPILER} ${flags} -fpch-instantiate-templates -Xclang -fno-pch-timestamp
            -x c++-header ${header} -o ${header}.pch COMMAND_ERROR_IS_FATAL ANY)
        file(WRITE ${header}.pch.sum ${hash})
    endif()
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${header}.pch.sum) # a cleaned cache is filled again
    set(${name} ${header} PARENT_SCOPE)
endfunction()

if(CMAKE_CXX_COMPILER_ID STREQUAL Clang AND NOT SANITIZE)
    precompile(standard_headers standard.h)
    precompile(test_headers standard.h tests.h)
    add_compile_options(-include $<IF:$<BOOL:$<TARGET_PROPERTY:IS_TEST>>,${test_headers},${standard_headers}>)
else()
    add_compile_options(-Wno-deprecated-declarations) # the library's own stable_sort calls such a function
endif()

# pack: makes the sample game's files from what is in content/.
packaged(font_subset harfbuzz-subset)
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/*.cpp)
list(REMOVE_ITEM sources ${CMAKE_SOURCE_DIR}/content/packer/main.cpp)
add_library(packer OBJECT ${sources})
target_include_directories(packer PUBLIC ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/src
    ${CMAKE_SOURCE_DIR}/content/packer)
target_link_libraries(packer PUBLIC framework_core lib_cairo lib_pictures lib_font_subset lib_vorbis_encoder)
# What it writes is tried on the code with which the game reads it: the linker takes what is called from game/core and
# the folders below.
get_property(below GLOBAL PROPERTY game_core_below)
set(readers "")
foreach(folder game_core ${below})
    list(APPEND readers $<TARGET_OBJECTS:${folder}>)
endforeach()
add_library(readers STATIC EXCLUDE_FROM_ALL ${readers})
get_property(libs GLOBAL PROPERTY game_core_libs)
list(TRANSFORM libs PREPEND lib_)
# The master tables are read, and the first battle is described, with the server's own code.
set(packer_needs packer server server_http framework_core readers ${libs})
add_executable(pack content/packer/main.cpp)
target_link_libraries(pack PRIVATE ${packer_needs})

# The files themselves, in build/content, build/download and build/made.
add_custom_target(content ALL VERBATIM USES_TERMINAL # so that it tells how far it is while it runs
    COMMAND pack --content ${CMAKE_SOURCE_DIR}/content --code ${CMAKE_SOURCE_DIR}/src --out ${CMAKE_BINARY_DIR}
    # Player scripts find a picture by what is written on it.
    COMMAND ${CMAKE_COMMAND} -E copy_if_different ${CMAKE_SOURCE_DIR}/content/art/captions.json ${CMAKE_BINARY_DIR})
add_dependencies(play content)

file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/content/*.cpp)
packaged(vorbis_file vorbisfile)
add_executable(test_content ${sources})
target_link_libraries(test_content PRIVATE ${packer_needs} lib_vorbis_file GTest::gmock_main)
set_target_properties(test_content PROPERTIES IS_TEST ON)
add_test(NAME content COMMAND test_content WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})

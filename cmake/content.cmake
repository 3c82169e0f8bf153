# pack: makes the sample game's files from what is in content/.
packaged(font_subset harfbuzz-subset)
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/*.cpp)
add_executable(pack ${sources} ${CMAKE_SOURCE_DIR}/src/framework/animation/SSFile.cpp)
target_include_directories(pack PRIVATE ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/src
    ${CMAKE_SOURCE_DIR}/content/packer)
target_link_libraries(pack PRIVATE framework_core lib_cairo lib_pictures lib_font_subset)

# The files themselves, in build/content, build/download and build/made.
add_custom_target(content VERBATIM
    COMMAND pack --content ${CMAKE_SOURCE_DIR}/content --out ${CMAKE_BINARY_DIR})
add_dependencies(play content)

# pack: draws and packs the sample game's files from what is in content/.
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/packer/*.cpp)
add_executable(pack ${sources})
target_include_directories(pack PRIVATE ${CMAKE_SOURCE_DIR}/content/packer ${CMAKE_SOURCE_DIR}/src)
target_link_libraries(pack PRIVATE lib_cairo lib_pictures lib_yajl Threads::Threads)

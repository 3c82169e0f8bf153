# What is run: the game library, the programs around it, and the player scripts that test them.

# libgorvan.so: all of the game, as a phone would load it.
get_property(folders GLOBAL PROPERTY declared_folders)
list(FILTER folders EXCLUDE REGEX "^server")
string(REPLACE / _ folders "${folders}")
add_library(gorvan SHARED)
target_link_libraries(gorvan PRIVATE ${folders} INTERFACE lib_java)
target_include_directories(gorvan INTERFACE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})

# page_layout: lays out web pages for the game, which starts it from beside itself. Out of an archive it takes only
# what it calls, and so begins in a few milliseconds.
add_library(parts STATIC EXCLUDE_FROM_ALL)
target_link_libraries(parts PRIVATE host framework_core engine)
file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/host/layout/*.cpp)
add_executable(page_layout ${sources})
target_include_directories(page_layout PRIVATE ${CMAKE_SOURCE_DIR}/src)
target_link_libraries(page_layout PRIVATE -Wl,--as-needed parts lib_html)
add_dependencies(gorvan page_layout)
add_dependencies(test_host page_layout)

# program(NAME DIR): the .cpp files of DIR on top of the library.
function(program name dir)
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${dir}/*.cpp)
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE gorvan ${ARGN})
    add_dependencies(play ${name})
endfunction()

# Everything that ./play needs.
add_custom_target(play)
program(game src/host/main server server_http)
program(playground tests/play/playground server_http)
program(gallery tests/play/gallery server server_http)

# A script in tests/play/ plays the game; one in a folder there the small scenes beside it. Further arguments are
# options of the host. Chance and date are fixed, so that a run repeats itself.
function(play_tests program dir)
    file(GLOB scripts CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${dir}/*.play)
    foreach(script ${scripts})
        cmake_path(GET script STEM name)
        add_test(NAME play/${name} COMMAND ${program} --headless --fast --seed 1 --now "2026-01-10 12:00" ${ARGN}
                 --script ${script} --shots ${CMAKE_BINARY_DIR}/shots/${name})
    endforeach()
endfunction()
play_tests(game tests/play --skip-drawing)
play_tests(game tests/play/drawn) # every frame, so that the sanitizers see the drawing too
play_tests(playground tests/play/playground)
play_tests(gallery tests/play/gallery --skip-drawing)

add_test(NAME play/mishaps COMMAND ${CMAKE_SOURCE_DIR}/tests/play/mishaps $<TARGET_FILE:game>)
add_test(NAME play/window COMMAND ${CMAKE_SOURCE_DIR}/tests/play/window $<TARGET_FILE:game>)

# These scripts must end with an error, or none of the above proves anything. Each names what it must be told.
file(GLOB scripts CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/play/broken/*.play)
foreach(script ${scripts})
    cmake_path(GET script STEM name)
    add_test(NAME play/broken/${name} COMMAND ${CMAKE_SOURCE_DIR}/tests/play/broken/must-fail ${script}
             $<TARGET_FILE:game> --headless --fast --skip-drawing --shots ${CMAKE_BINARY_DIR}/shots/broken)
endforeach()

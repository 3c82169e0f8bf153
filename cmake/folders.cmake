# folder(DIR [USES folder...] [LIBS library...] [TESTED_WITH folder...] [TEST_PARTS number])
#
# Makes the object library of src/DIR, the test program of tests/DIR and the benchmark program of bench/DIR, where
# there are any. A folder inside another is declared first and stays a library of its own. TESTED_WITH names folders
# that only the tests need; the tests of the game's folders all have a web server and an installation of the game to
# run in. A program with many tests runs in TEST_PARTS parts at once.

function(folder dir)
    cmake_parse_arguments(F "" "TEST_PARTS" "USES;LIBS;TESTED_WITH" ${ARGN})
    string(REPLACE / _ name ${dir})

    get_filename_component(outer ${dir} DIRECTORY)
    string(REPLACE / _ outer "${outer}")
    set_property(GLOBAL APPEND PROPERTY ${outer}_inner ${dir})

    # All folders below this one, each once, and all their libraries.
    set(below "")
    set(libs ${F_LIBS})
    foreach(used ${F_USES})
        string(REPLACE / _ used ${used})
        get_property(more GLOBAL PROPERTY ${used}_below)
        get_property(more_libs GLOBAL PROPERTY ${used}_libs)
        list(APPEND below ${used} ${more})
        list(APPEND libs ${more_libs})
    endforeach()
    list(REMOVE_DUPLICATES below)
    list(REMOVE_DUPLICATES libs)
    set_property(GLOBAL PROPERTY ${name}_below ${below})
    set_property(GLOBAL PROPERTY ${name}_libs ${libs})
    list(TRANSFORM libs PREPEND lib_)
    set_property(GLOBAL APPEND PROPERTY declared_folders ${dir})

    folder_sources(sources src ${dir})
    add_library(${name} OBJECT ${sources})
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
    target_link_libraries(${name} PUBLIC ${libs} Threads::Threads)

    string(REPLACE / _ tested_with "${F_TESTED_WITH}")
    if("game_core" IN_LIST below OR name STREQUAL game_core)
        list(APPEND tested_with server_http test_installation)
    endif()
    folder_program(test_${name} tests ${dir} "${name};${below};${tested_with}" "${libs}" GTest::gmock_main)
    if(TARGET test_${name})
        set_target_properties(test_${name} PROPERTIES IS_TEST ON)
        if(NOT F_TEST_PARTS)
            set(F_TEST_PARTS 1)
        endif()
        foreach(part RANGE 1 ${F_TEST_PARTS})
            set(test ${dir})
            if(F_TEST_PARTS GREATER 1)
                string(APPEND test /${part})
            endif()
            math(EXPR index "${part} - 1")
            add_test(NAME ${test} COMMAND test_${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
            set_tests_properties(${test} PROPERTIES
                ENVIRONMENT "GTEST_TOTAL_SHARDS=${F_TEST_PARTS};GTEST_SHARD_INDEX=${index}")
        endforeach()
    endif()
    folder_program(bench_${name} bench ${dir} "${name};${below}" "${libs}" benchmark::benchmark_main)
endfunction()

# The .cpp files of root/DIR without those of folders inside it.
function(folder_sources result root dir)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${root}/${dir}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "/src/host/(main|layout)/")
    string(REPLACE / _ name ${dir})
    get_property(inner GLOBAL PROPERTY ${name}_inner)
    foreach(folder ${inner})
        list(FILTER sources EXCLUDE REGEX "/${root}/${folder}/")
    endforeach()
    set(${result} ${sources} PARENT_SCOPE)
endfunction()

# A program of the .cpp files of root/DIR, linked with the objects of `folders`.
function(folder_program program root dir folders libs framework)
    folder_sources(sources ${root} ${dir})
    if(NOT sources)
        return()
    endif()
    add_executable(${program} ${sources})
    target_include_directories(${program} PRIVATE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
    target_link_libraries(${program} PRIVATE ${folders} ${libs} lib_egl ${framework} allocations Threads::Threads)
    # Java finds the native functions of a test program as it finds those of the game library.
    set_target_properties(${program} PROPERTIES ENABLE_EXPORTS ON)
endfunction()

# support(NAME FILE): a file of tests/support/ for the programs that call it.
function(support name file)
    add_library(${name} STATIC EXCLUDE_FROM_ALL ${CMAKE_SOURCE_DIR}/tests/support/${file})
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR})
    target_link_libraries(${name} PRIVATE ${ARGN})
endfunction()
support(allocations Allocations.cpp)
support(test_installation Installation.cpp lib_java lib_fonts GTest::gtest)

# A .cpp in a folder that nobody declared would be left out without a word.
function(check_sources)
    file(GLOB_RECURSE forgotten RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS
        ${CMAKE_SOURCE_DIR}/src/*.cpp ${CMAKE_SOURCE_DIR}/tests/*.cpp ${CMAKE_SOURCE_DIR}/bench/*.cpp)
    list(REMOVE_ITEM forgotten tests/fuzz/replay.cpp) # a search for new inputs does without it
    get_property(targets DIRECTORY PROPERTY BUILDSYSTEM_TARGETS)
    foreach(target ${targets})
        get_target_property(sources ${target} SOURCES)
        string(REPLACE ${CMAKE_SOURCE_DIR}/ "" sources "${sources}")
        list(REMOVE_ITEM forgotten ${sources})
    endforeach()
    if(forgotten)
        list(JOIN forgotten "\n  " files)
        message(FATAL_ERROR "No folder() in CMakeLists.txt holds these files, so nothing would build them:\n  ${files}")
    endif()
endfunction()

# The test "includes" holds the #include lines of src/ against the folders. That everything links proves nothing: an
# inline function links from anywhere.
function(check_includes)
    get_property(folders GLOBAL PROPERTY declared_folders)
    set(table "")
    foreach(dir ${folders})
        string(REPLACE / _ name ${dir})
        get_property(below GLOBAL PROPERTY ${name}_below)
        string(JOIN " " line ${dir} ${below})
        string(REPLACE _ / line "${line}")
        string(APPEND table "${line}\n")
    endforeach()
    file(WRITE ${CMAKE_BINARY_DIR}/folders.txt "${table}")
    add_test(NAME includes COMMAND ${CMAKE_SOURCE_DIR}/tools/check-includes ${CMAKE_BINARY_DIR}/folders.txt)
endfunction()

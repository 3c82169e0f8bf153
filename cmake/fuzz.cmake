# fuzz_<name>: one program for each tests/fuzz/<name>Fuzz.cpp, which feeds a reader of outside data.
#
# As usual it replays the inputs that once found something (tests/fuzz/inputs/<name>/) and runs with the tests. To look
# for new ones:
#   CXX=clang++ CC=clang cmake -G Ninja -B build-fuzz -DFUZZ=ON -DSANITIZE=ON
#   ninja -C build-fuzz fuzz_Json && build-fuzz/bin/fuzz_Json tests/fuzz/inputs/Json
option(FUZZ "Build the fuzz targets to search, which needs clang" OFF)

if(FUZZ)
    add_compile_options(-fsanitize=fuzzer-no-link)
endif()

# fuzz_programs(folder...): makes them all, linked with these folders.
function(fuzz_programs)
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/fuzz/*Fuzz.cpp)
    foreach(source ${sources})
        get_filename_component(name ${source} NAME_WE)
        string(REPLACE Fuzz "" name ${name})
        set(inputs ${CMAKE_SOURCE_DIR}/tests/fuzz/inputs/${name})
        add_executable(fuzz_${name} ${source})
        target_link_libraries(fuzz_${name} PRIVATE ${ARGN})
        if(FUZZ)
            target_link_options(fuzz_${name} PRIVATE -fsanitize=fuzzer)
            add_test(NAME fuzz/${name} COMMAND fuzz_${name} -runs=0 ${inputs})
        else()
            target_sources(fuzz_${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests/fuzz/replay.cpp)
            add_test(NAME fuzz/${name} COMMAND fuzz_${name} ${inputs})
        endif()
    endforeach()
endfunction()

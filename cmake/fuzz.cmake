# fuzz_<name>: one program for each tests/fuzz/<name>Fuzz.cpp, which feeds a reader of outside data. It can call all
# of the game library.
#
# As usual it replays the inputs that once found something (tests/fuzz/inputs/<name>/) and runs with the tests. To look
# for new ones:
#   cmake -G Ninja -B build-fuzz -DFUZZ=ON -DSANITIZE=ON
#   ninja -C build-fuzz fuzz_Json && build-fuzz/bin/fuzz_Json tests/fuzz/inputs/Json
option(FUZZ "Build the fuzz targets to search" OFF)

function(fuzz_programs)
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/fuzz/*Fuzz.cpp)
    foreach(source ${sources})
        get_filename_component(name ${source} NAME_WE)
        string(REPLACE Fuzz "" name ${name})
        set(inputs ${CMAKE_SOURCE_DIR}/tests/fuzz/inputs/${name})
        add_executable(fuzz_${name} ${source})
        target_link_libraries(fuzz_${name} PRIVATE gorvan lib_fonts lib_egl)
        if(FUZZ)
            target_link_options(fuzz_${name} PRIVATE -fsanitize=fuzzer)
            add_test(NAME fuzz/${name} COMMAND fuzz_${name} -runs=0 ${inputs})
        else()
            target_sources(fuzz_${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests/fuzz/replay.cpp)
            add_test(NAME fuzz/${name} COMMAND fuzz_${name} ${inputs})
        endif()
    endforeach()
endfunction()

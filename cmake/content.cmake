# pack: makes the sample game's files from what is in content/.
packaged(font_subset harfbuzz-subset)
file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/*.cpp)
list(REMOVE_ITEM sources ${CMAKE_SOURCE_DIR}/content/packer/main.cpp)
# A skill is tried on what the battle reads it with. When the linker misses a symbol of src/, its file belongs here: the
# whole game can't be linked, since its music decoder has the encoder's names.
set(skill_reader master/BattleMaster_field.cpp master/BattleMaster_skills.cpp master/BattleMaster_smash.cpp
    json/JSON.cpp records/CharacterGroups.cpp config/LiteralReader.cpp text/fill.cpp)
list(TRANSFORM skill_reader PREPEND ${CMAKE_SOURCE_DIR}/src/game/core/)
add_library(packer OBJECT ${sources} ${CMAKE_SOURCE_DIR}/src/framework/animation/SSFile.cpp
    ${CMAKE_SOURCE_DIR}/src/game/core/sound/SoundNames.cpp
    ${CMAKE_SOURCE_DIR}/src/game/core/resources/ResourceType.cpp ${skill_reader})
target_include_directories(packer PUBLIC ${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/src
    ${CMAKE_SOURCE_DIR}/content/packer)
target_link_libraries(packer PUBLIC framework_core lib_cairo lib_pictures lib_font_subset lib_vorbis_encoder)
# The master tables are read, and the first battle is described, with the server's own code.
set(packer_needs packer server server_http framework_core)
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

# What is run: the game library, the desktop program and the packer of the sample content.

# libgorvan.so: all of the game, as a phone would load it.
get_property(folders GLOBAL PROPERTY game_folders)
list(REMOVE_ITEM folders server server_http)
if(folders)
    add_library(gorvan SHARED)
    target_link_libraries(gorvan PRIVATE ${folders})
endif()
include(cmake/content.cmake)

# shell.jar: the Java classes that the game library calls as it does on a phone.
file(GLOB_RECURSE shell_sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/host/java/*.java)
set(shell_jar ${CMAKE_LIBRARY_OUTPUT_DIRECTORY}/shell.jar)
set(shell_classes ${CMAKE_BINARY_DIR}/shell_classes)
# Java reads the checkout's path in the user's language, where it may have no such letters.
set(in_utf8 env LC_ALL=C.UTF-8)
add_custom_command(
    OUTPUT ${shell_jar}
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${shell_classes}
    COMMAND ${CMAKE_COMMAND} -E make_directory ${CMAKE_LIBRARY_OUTPUT_DIRECTORY}
    # Texts are joined by plain calls, because the modern way costs the start of the game some 20 ms.
    COMMAND ${in_utf8} ${Java_JAVAC_EXECUTABLE} --release 17 -encoding UTF-8 -XDstringConcat=inline -Xlint:all -Werror
            -d ${shell_classes} ${shell_sources}
    COMMAND ${in_utf8} ${Java_JAR_EXECUTABLE} --create --no-compress --file ${shell_jar} -C ${shell_classes} .
    DEPENDS ${shell_sources}
    COMMENT "Building the Java shell"
    VERBATIM)
add_custom_target(shell_jar DEPENDS ${shell_jar})
# Whoever uses Java needs the classes when it runs.
add_dependencies(lib_java shell_jar)

# The rings of the house: the kernel sees nothing else, the platform sees the kernel, the sandbox sees only the kernel.
# The check reads the includes of each build, so a wrong one never gets into a picture of the whole.
add_custom_target(rooms ALL COMMAND ${CMAKE_SOURCE_DIR}/tools/check-rooms WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)

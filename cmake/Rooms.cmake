# Each full build holds the code against the plan of the house, rooms.txt.
add_custom_target(rooms ALL COMMAND ${CMAKE_SOURCE_DIR}/tools/check-rooms WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)

# Each full build holds the code against its plan, rooms.txt, and looks for records on the stack.
add_custom_target(rooms ALL COMMAND ${CMAKE_SOURCE_DIR}/tools/check-rooms COMMAND ${CMAKE_SOURCE_DIR}/tools/check-records
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} VERBATIM)

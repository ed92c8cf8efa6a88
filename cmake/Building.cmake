# How everything here is compiled: warnings, sanitizers, a compiler cache and a fast linker where they are installed.

if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE Release CACHE STRING "" FORCE)
endif()
option(BATCHES "Compile the libraries in batches: a third of the time from nothing, more after each change" OFF)
option(SANITIZERS "Build with the address and undefined-behaviour sanitizers" OFF)

set(CMAKE_CXX_FLAGS_RELEASE "-O2 -g1")
set(CMAKE_CXX_FLAGS_DEBUG "-O0 -g1")
add_compile_options(-Wall -Wextra -Wpedantic -Werror -Wsuggest-override -Wno-missing-field-initializers -ffile-prefix-map=${CMAKE_SOURCE_DIR}/=)
# False alarms of GCC 12 inside its own library once it optimises, and where several sources are compiled as one.
if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU" AND (CMAKE_BUILD_TYPE STREQUAL "Release" OR SANITIZERS))
    add_compile_options(-Wno-array-bounds -Wno-stringop-overflow -Wno-stringop-overread -Wno-restrict -Wno-maybe-uninitialized
        -Wno-subobject-linkage)
endif()
if(SANITIZERS)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer -O1)
    add_link_options(-fsanitize=address,undefined)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_ctime,include_file_mtime
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
    add_compile_options(-fpch-preprocess)
endif()
find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

# A compiler takes up to 0.7 GB. With more processors than gigabytes, fewer of them run at once.
cmake_host_system_information(RESULT memory QUERY TOTAL_PHYSICAL_MEMORY) # in MB
math(EXPR compilers "1 + ${memory} / 1024")
set_property(GLOBAL PROPERTY JOB_POOLS compilers=${compilers})
set(CMAKE_JOB_POOL_COMPILE compilers)

set(STANDARD_HEADERS <algorithm> <array> <charconv> <cmath> <cstdint> <cstring> <functional> <map> <memory> <optional> <span> <stdexcept>
    <string> <string_view> <tuple> <type_traits> <unordered_map> <utility> <variant> <vector>)

# room_library(name folder ONLY|EXCEPT rooms...): all sources below the folder, or below some of its rooms, without main programs.
function(room_library name folder)
    cmake_parse_arguments(PARSE_ARGV 2 ROOM "" "" "ONLY;EXCEPT")
    if(ROOM_ONLY)
        set(sources)
        foreach(room ${ROOM_ONLY})
            file(GLOB_RECURSE found CONFIGURE_DEPENDS ${folder}/${room}/*.cpp)
            list(APPEND sources ${found})
        endforeach()
    else()
        file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
        foreach(room ${ROOM_EXCEPT})
            file(GLOB_RECURSE others ${folder}/${room}/*.cpp)
            list(REMOVE_ITEM sources ${others})
        endforeach()
    endif()
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
    add_library(${name} STATIC ${sources})
    if(BATCHES)
        set_target_properties(${name} PROPERTIES UNITY_BUILD ON UNITY_BUILD_MODE GROUP)
        batch_by_room(${sources})
    endif()
    target_precompile_headers(${name} PRIVATE ${STANDARD_HEADERS})
endfunction()

# batch_by_room(sources...): up to twelve files of a room are compiled as one, so a new file leaves the other rooms' batches alone.
# Files that are marked before to be compiled alone don't count.
function(batch_by_room)
    foreach(source ${ARGN})
        get_source_file_property(isAlone ${source} SKIP_UNITY_BUILD_INCLUSION)
        if(isAlone)
            continue()
        endif()
        get_filename_component(folder ${source} DIRECTORY)
        file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${folder})
        string(REGEX MATCH "^(src/((features|platform|themes)/)?|sandbox/)?[^/]+" room "${folder}")
        string(MAKE_C_IDENTIFIER "${room}" room)
        list(APPEND files_of_${room} ${source})
        list(LENGTH files_of_${room} count)
        math(EXPR batch "(${count} - 1) / 12")
        set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${room}_${batch})
    endforeach()
endfunction()

# list_functions(library folder verb Argument): each Name.cpp of the folder has verbName(Argument&) in the library's namespace;
# verbFeatures calls them all. So a new file is heard without an edit elsewhere.
function(list_functions library folder verb argument)
    file(GLOB sources CONFIGURE_DEPENDS ${folder}/*.cpp)
    set(declared "")
    set(called "")
    foreach(source ${sources})
        get_filename_component(name ${source} NAME_WE)
        string(APPEND declared "void ${verb}${name}(${argument}&);\n")
        string(APPEND called "    ${verb}${name}(all);\n")
    endforeach()
    file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/${library}_features.cpp CONTENT
        "#include \"${argument}.h\"\n\nnamespace ${library} {\n\n${declared}\nvoid ${verb}Features(${argument}& all)\n{\n${called}}\n\n}\n")
    target_sources(${library} PRIVATE ${CMAKE_BINARY_DIR}/${library}_features.cpp)
endfunction()

# list_features(library folder): each room of the folder has installRoom(Kernel&), written with its own name. The list stands in
# "app/FeatureList.h", in the order of the plan from the ground up. So a new line in rooms.txt is all that a new feature needs.
function(list_features library folder)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/rooms.txt)
    file(STRINGS rooms.txt rooms REGEX "^(${folder})/")
    list(REVERSE rooms)
    set(installers "")
    foreach(room ${rooms})
        string(REGEX REPLACE "^(${folder})/([^ ]+) .*" "\\2" room "${room}")
        string(SUBSTRING ${room} 0 1 initial)
        string(TOUPPER ${initial} initial)
        string(SUBSTRING ${room} 1 -1 rest)
        list(APPEND installers install${initial}${rest})
    endforeach()
    list(JOIN installers ", " installers)
    file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/written/app/FeatureList.h CONTENT "#pragma once\n\n#define ALL_FEATURES ${installers}\n")
    target_include_directories(${library} PUBLIC ${CMAKE_BINARY_DIR}/written)
endfunction()

# room_program(name main libraries...)
function(room_program name main)
    add_executable(${name} ${main})
    target_link_libraries(${name} PRIVATE ${ARGN})
endfunction()

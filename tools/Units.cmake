# Most of a file's time goes to headers that its neighbours read too. So a folder's files compile as one unit, and the
# standard headers are precompiled. Nothing here names the checkout's path: all checkouts share one compiler cache.

set(STANDARD_HEADERS algorithm array bit charconv chrono cmath cstdint cstring deque filesystem functional limits list map
                     memory numeric optional set span stdexcept string string_view typeindex unordered_map unordered_set
                     utility variant vector coroutine)

# A precompiled header remembers the file that it began with. Ours would name the checkout, and the cache keeps nothing that
# depends on /dev/null: so it is the one that every compilation reads anyway.
find_file(FIRST_HEADER stdc-predef.h REQUIRED)

# Upgraded headers keep the date that their package gave them. Only what the package manager wrote last is newer.
file(GLOB LAST_INSTALLED /var/lib/dpkg/status)

# precompile(NAME OPTION HEADER...): the standard headers and these, for units that are compiled with that option.
function(precompile NAME OPTION)
    string(TOUPPER ${CMAKE_BUILD_TYPE} KIND)
    separate_arguments(FLAGS UNIX_COMMAND "${CMAKE_CXX_FLAGS_${KIND}}")
    get_directory_property(OPTIONS COMPILE_OPTIONS)
    set(INCLUDES ${STANDARD_HEADERS} ${ARGN})
    list(TRANSFORM INCLUDES PREPEND "--include=")
    set(FILE ${CMAKE_BINARY_DIR}/${NAME}.pch)
    add_custom_command(OUTPUT ${FILE} DEPENDS ${LAST_INSTALLED} DEPFILE ${FILE}.d WORKING_DIRECTORY /
                       COMMENT "Precompiling ${NAME} headers"
                       COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 ${FLAGS} ${OPTIONS} ${LIBS_CFLAGS} ${OPTION} ${INCLUDES}
                               -fpch-instantiate-templates -Xclang -fno-pch-timestamp -MD -MF ${FILE}.d
                               -x c++-header ${FIRST_HEADER} -o ${FILE})
    add_custom_target(${NAME}_headers DEPENDS ${FILE})
    set(${NAME}_OPTIONS ${OPTION} -include-pch ${NAME}.pch PARENT_SCOPE)
endfunction()

# A number below COUNT that a name keeps while COUNT stays: so a new file moves no other.
function(number_of NAME COUNT RESULT)
    string(MD5 HASH ${NAME})
    string(SUBSTRING ${HASH} 0 4 HASH)
    math(EXPR NUMBER "0x${HASH} % ${COUNT}")
    set(${RESULT} ${NUMBER} PARENT_SCOPE)
endfunction()

# add_units(TARGET HEADERS FILE...): compiles the files by folders, with what precompile(HEADERS) made. A folder of more
# than a dozen is split.
function(add_units TARGET HEADERS)
    foreach(FILE ${ARGN})
        get_filename_component(FOLDER ${FILE} DIRECTORY)
        list(APPEND FOLDERS ${FOLDER})
        list(APPEND FILES_${FOLDER} ${FILE})
    endforeach()
    list(REMOVE_DUPLICATES FOLDERS)
    foreach(FOLDER ${FOLDERS})
        list(LENGTH FILES_${FOLDER} COUNT)
        math(EXPR SHARES "(${COUNT} + 11) / 12")
        foreach(FILE ${FILES_${FOLDER}})
            number_of(${FILE} ${SHARES} SHARE)
            set(UNIT ${CMAKE_BINARY_DIR}/units/${FOLDER}/${TARGET}${SHARE}.cxx)
            list(APPEND UNITS ${UNIT})
            set_property(GLOBAL PROPERTY UNIT_OF_${FILE} ${UNIT})
            string(APPEND TEXT_${UNIT} "#include \"${FILE}\"\n")
        endforeach()
    endforeach()
    list(REMOVE_DUPLICATES UNITS)
    if(CMAKE_BUILD_TYPE STREQUAL "Release" AND "${TARGET}" STREQUAL "client")
        join_units()
    endif()
    foreach(UNIT ${UNITS})
        file(CONFIGURE OUTPUT ${UNIT} CONTENT "${TEXT_${UNIT}}")  # only written when it differs
    endforeach()
    target_sources(${TARGET} PRIVATE ${UNITS})
    add_dependencies(${TARGET} ${HEADERS}_headers)
    set_source_files_properties(${UNITS} PROPERTIES COMPILE_OPTIONS "${${HEADERS}_OPTIONS}"
                                                    OBJECT_DEPENDS ${CMAKE_BINARY_DIR}/${HEADERS}.pch)
endfunction()

# What a player runs is mostly built once, from nothing: there some five units of a house compile as one, in half the time.
# Folders whose names clash with those of others keep to themselves.
set(KEEP_TO_THEMSELVES activities/payments/giftcards app/audio app/notifications app/specs battle/campaign/map
                       battle/combat/effects config/guide engine/draw engine/draw/devices
                       engine/draw/x11 engine/sound progression/tutorial/processes
                       scene/home settings/debug social/reports/views ui/richtext)
macro(join_units)
    list(TRANSFORM UNITS REPLACE "^${CMAKE_BINARY_DIR}/units/" "")
    foreach(UNIT ${UNITS})
        string(REGEX MATCH "^[^/]+" HOUSE ${UNIT})
        list(APPEND HOUSES ${HOUSE})
        list(APPEND UNITS_OF_${HOUSE} ${UNIT})
    endforeach()
    list(REMOVE_DUPLICATES HOUSES)
    set(UNITS "")
    foreach(HOUSE ${HOUSES})
        list(LENGTH UNITS_OF_${HOUSE} COUNT)
        math(EXPR SHARES "(${COUNT} + 4) / 5")
        foreach(UNIT ${UNITS_OF_${HOUSE}})
            get_filename_component(FOLDER ${UNIT} DIRECTORY)
            number_of(${UNIT} ${SHARES} SHARE)
            set(UNIT ${CMAKE_BINARY_DIR}/units/${UNIT})
            if(FOLDER IN_LIST KEEP_TO_THEMSELVES)
                list(APPEND UNITS ${UNIT})
            else()
                set(JOINED ${CMAKE_BINARY_DIR}/units/${HOUSE}/joined${SHARE}.cxx)
                list(APPEND UNITS ${JOINED})
                string(APPEND TEXT_${JOINED} "${TEXT_${UNIT}}")
            endif()
        endforeach()
    endforeach()
    list(REMOVE_DUPLICATES UNITS)
endmacro()

# Most of a file's time goes to headers that its neighbours read too. So a folder's files compile as one unit, and the
# standard headers are precompiled. Nothing here names the checkout's path: all checkouts share one compiler cache.

set(STANDARD_HEADERS algorithm array bit charconv chrono cmath cstdint cstring deque filesystem functional limits list map
                     memory numeric optional set span stdexcept string string_view typeindex unordered_map unordered_set
                     utility variant vector coroutine)

# A precompiled header remembers the file that it began with. Ours would name the checkout, and the cache keeps nothing that
# depends on /dev/null: so it is the one that every compilation reads anyway.
find_file(FIRST_HEADER stdc-predef.h REQUIRED)

# precompile(NAME OPTION HEADER...): the standard headers and these, for units that are compiled with that option.
function(precompile NAME OPTION)
    string(TOUPPER ${CMAKE_BUILD_TYPE} KIND)
    separate_arguments(FLAGS UNIX_COMMAND "${CMAKE_CXX_FLAGS_${KIND}}")
    get_directory_property(OPTIONS COMPILE_OPTIONS)
    set(INCLUDES ${STANDARD_HEADERS} ${ARGN})
    list(TRANSFORM INCLUDES PREPEND "--include=")
    set(FILE ${CMAKE_BINARY_DIR}/${NAME}.pch)
    add_custom_command(OUTPUT ${FILE} DEPFILE ${FILE}.d WORKING_DIRECTORY / COMMENT "Precompiling ${NAME} headers"
                       COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 ${FLAGS} ${OPTIONS} ${LIBS_CFLAGS} ${OPTION} ${INCLUDES}
                               -fpch-instantiate-templates -Xclang -fno-pch-timestamp -MD -MF ${FILE}.d
                               -x c++-header ${FIRST_HEADER} -o ${FILE})
    add_custom_target(${NAME}_headers DEPENDS ${FILE})
    set(${NAME}_OPTIONS ${OPTION} -include-pch ${NAME}.pch PARENT_SCOPE)
endfunction()

# add_units(TARGET HEADERS FILE...): compiles the files by folders, with what precompile(HEADERS) made. A folder of more
# than a dozen is split by the hash of the names, so that a new file moves no other.
function(add_units TARGET HEADERS)
    foreach(FILE ${ARGN})
        get_filename_component(FOLDER ${FILE} DIRECTORY)
        list(APPEND FOLDERS ${FOLDER})
        list(APPEND FILES_${FOLDER} ${FILE})
    endforeach()
    list(REMOVE_DUPLICATES FOLDERS)
    foreach(FOLDER ${FOLDERS})
        list(LENGTH FILES_${FOLDER} COUNT)
        foreach(FILE ${FILES_${FOLDER}})
            string(MD5 HASH ${FILE})
            string(SUBSTRING ${HASH} 0 4 HASH)
            math(EXPR SHARE "0x${HASH} % ((${COUNT} + 11) / 12)")
            set(UNIT ${CMAKE_BINARY_DIR}/units/${FOLDER}/${TARGET}${SHARE}.cxx)
            list(APPEND UNITS ${UNIT})
            set_property(GLOBAL PROPERTY UNIT_OF_${FILE} ${UNIT})
            string(APPEND TEXT_${UNIT} "#include \"${FILE}\"\n")
        endforeach()
    endforeach()
    list(REMOVE_DUPLICATES UNITS)
    foreach(UNIT ${UNITS})
        file(CONFIGURE OUTPUT ${UNIT} CONTENT "${TEXT_${UNIT}}")  # only written when it differs
    endforeach()
    target_sources(${TARGET} PRIVATE ${UNITS})
    add_dependencies(${TARGET} ${HEADERS}_headers)
    set_source_files_properties(${UNITS} PROPERTIES COMPILE_OPTIONS "${${HEADERS}_OPTIONS}"
                                                    OBJECT_DEPENDS ${CMAKE_BINARY_DIR}/${HEADERS}.pch)
endfunction()

# Writes OUTPUT (SpriteShapes.json) for the drawings that the file SOURCES names, a path below ART on each line.
cmake_minimum_required(VERSION 3.25)

# Adds `"key": [numbers]` to `shape` when the drawing's root element has data-<key>.
function(append_numbers key count)
  if(NOT root MATCHES "data-${key}=\"([^\"]*)\"")
    return()
  endif()
  set(text "${CMAKE_MATCH_1}")
  string(REPLACE " " ";" numbers "${text}")
  list(LENGTH numbers length)
  if(NOT length EQUAL count OR NOT "${numbers}" MATCHES "^[0-9.;]+$")
    message(FATAL_ERROR "art/${source}: data-${key} needs ${count} numbers, not \"${text}\"")
  endif()
  list(JOIN numbers ", " numbers)
  set(shape "${shape} \"${key}\": [${numbers}]," PARENT_SCOPE)
endfunction()

# The story leaves these behind as it goes on.
set(passing_folders things markers)

file(STRINGS ${SOURCES} sources)
set(entries)
foreach(source IN LISTS sources)
  file(READ ${ART}/${source} root LIMIT 2000)
  string(REGEX MATCH "<svg[^>]*>" root "${root}")
  cmake_path(GET source STEM name)

  set(shape "")
  append_numbers(slice 4)
  append_numbers(outset 4)
  append_numbers(pivot 2)
  cmake_path(GET source PARENT_PATH folder)
  if(folder IN_LIST passing_folders)
    string(APPEND shape " \"isPassing\": true,")
  endif()
  if(shape)
    list(APPEND entries "  \"${name}\": {${shape} }")
  endif()
endforeach()

list(JOIN entries ",\n" entries)
file(WRITE ${OUTPUT} "{\n${entries}\n}\n")

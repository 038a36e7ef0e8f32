# Writes OUTPUT (sprites.json) for the drawings that the file SOURCES names, a path below ART on each line.
cmake_minimum_required(VERSION 3.25)

# Appends `, "key": [numbers]` to `entry` when the drawing's root element has data-<key>.
function(append_numbers key count)
  if(NOT root MATCHES "data-${key}=\"([^\"]*)\"")
    return()
  endif()
  string(REPLACE " " ";" numbers "${CMAKE_MATCH_1}")
  list(LENGTH numbers length)
  if(NOT length EQUAL count OR NOT "${numbers}" MATCHES "^[0-9.;]+$")
    message(FATAL_ERROR "art/${source}: data-${key} needs ${count} numbers, not \"${CMAKE_MATCH_1}\"")
  endif()
  list(JOIN numbers ", " numbers)
  set(entry "${entry}, \"${key}\": [${numbers}]" PARENT_SCOPE)
endfunction()

file(STRINGS ${SOURCES} sources)
set(entries)
foreach(source IN LISTS sources)
  file(READ ${ART}/${source} root LIMIT 2000)
  string(REGEX MATCH "<svg[^>]*>" root "${root}")
  cmake_path(GET source STEM name)
  cmake_path(REPLACE_EXTENSION source png OUTPUT_VARIABLE file)

  set(entry "\"file\": \"${file}\"")
  append_numbers(slice 4)
  append_numbers(outset 4)
  append_numbers(pivot 2)
  list(APPEND entries "  \"${name}\": { ${entry} }")
endforeach()

list(JOIN entries ",\n" entries)
file(WRITE ${OUTPUT} "{\n${entries}\n}\n")

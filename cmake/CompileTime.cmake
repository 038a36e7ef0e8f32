# What keeps building cheap: compiled files are found again in any other checkout, and the libraries' headers
# are parsed once.

set(CMAKE_CXX_COMPILER_LAUNCHER
  env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_DEPEND=1 CCACHE_PCH_EXTSUM=1
  CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ccache)

# Sets `options` to what a compiler needs to begin with cmake/Libraries.h and `header` already parsed.
#
# A precompiled header holds its own path. CMake's would lie in the build folder, and no two checkouts would
# share a compiled file; so this one lies in the user's cache, under a name made of all that goes into it.
function(precompile header options)
  get_directory_property(flags COMPILE_OPTIONS)
  string(TOUPPER "${CMAKE_BUILD_TYPE}" build_type)
  separate_arguments(own_flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${build_type}}")
  set(compile ${CMAKE_CXX_COMPILER} -std=c++${CMAKE_CXX_STANDARD} ${own_flags} ${flags} -x c++-header)

  file(READ ${CMAKE_SOURCE_DIR}/cmake/Libraries.h libraries)
  file(READ ${CMAKE_SOURCE_DIR}/${header} text)
  file(TIMESTAMP ${CMAKE_CXX_COMPILER} compiler_time)
  execute_process(COMMAND dpkg-query -W "libstdc++-*-dev" libc6-dev "libboost1*-dev" libfmt-dev libgmock-dev
                  OUTPUT_VARIABLE versions ERROR_QUIET)
  string(SHA1 key "${compile} ${compiler_time} ${versions} ${libraries} ${text}")

  set(cache $ENV{HOME}/.cache)
  if(NOT DEFINED ENV{HOME})
    set(cache ${CMAKE_BINARY_DIR})
  endif()
  set(source ${cache}/ringspell/${key}/Libraries.h)
  file(LOCK ${cache}/ringspell DIRECTORY GUARD FUNCTION)
  if(NOT EXISTS ${source}.pch.sum)
    file(WRITE ${source} "${libraries}${text}")
    execute_process(COMMAND ${compile} -fpch-instantiate-templates -Xclang -fno-pch-timestamp ${source}
                            -o ${source}.pch COMMAND_ERROR_IS_FATAL ANY)
    file(WRITE ${source}.pch.sum ${key})  # spares ccache reading the whole of it
  endif()
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${header} ${source}.pch.sum)
  set(${options} -include-pch ${source}.pch PARENT_SCOPE)
endfunction()

# The game's sources begin with the precompiled libraries, except the hot ones, whose options it does not fit.
function(compile_quickly)
  list(JOIN HOT_SOURCES "|" hot)
  set(sources ${ARGN})
  list(FILTER sources EXCLUDE REGEX "/(${hot})")
  set_source_files_properties(${sources} PROPERTIES COMPILE_OPTIONS "${WITH_LIBRARIES}")
  set(sources ${ARGN})
  list(FILTER sources INCLUDE REGEX "/(${hot})")
  set_source_files_properties(${sources} PROPERTIES COMPILE_OPTIONS $<$<CONFIG:Debug>:-O1>)
endfunction()

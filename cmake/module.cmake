# Where a new kernel scatters memory widely, AddressSanitizer of g++ 12 dies at random. `setarch -R`
# keeps memory in place; some containers forbid it.
execute_process(COMMAND setarch -R true RESULT_VARIABLE refused OUTPUT_QUIET ERROR_QUIET)
if(refused EQUAL 0)
  set(in_place setarch -R)
endif()

# test_program(NAME LIBRARY [PROCESSES N]) makes tests_NAME from tests/NAME. CTest spreads its tests
# over N processes.
function(test_program name library)
  cmake_parse_arguments(arg "" PROCESSES "" ${ARGN})
  file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tests/${name}/*.cpp)
  if(NOT tests)
    return()
  endif()
  add_executable(tests_${name} ${tests})
  target_precompile_headers(tests_${name} REUSE_FROM test_support)
  # In this order, so that the linker takes from the fixtures only what the tests use. GoogleTest
  # would take the members of std::string from a fixture that has a copy, were they not found before.
  target_link_libraries(tests_${name} PRIVATE stdc++ ${library} test_support)

  if(NOT arg_PROCESSES)
    set(arg_PROCESSES 1)
  endif()
  math(EXPR last "${arg_PROCESSES} - 1")
  foreach(shard RANGE ${last})
    set(test ${name})
    if(last GREATER 0)
      set(test ${name}.${shard})
    endif()
    add_test(NAME ${test} COMMAND ${in_place} $<TARGET_FILE:tests_${name}> --gtest_brief=1
      WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
    # AddressSanitizer keeps freed memory, to detect its use: 256 MB a process by default.
    set_tests_properties(${test} PROPERTIES TIMEOUT 900 ENVIRONMENT
      "ASAN_OPTIONS=quarantine_size_mb=32;UBSAN_OPTIONS=print_stacktrace=1;\
GTEST_TOTAL_SHARDS=${arg_PROCESSES};GTEST_SHARD_INDEX=${shard}")
  endforeach()
endfunction()

# module(NAME) makes the library NAME from src/NAME, and its tests from tests/NAME. It is linked to
# the module made before it, and so to all earlier ones. A module without source files is left out.
function(module name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/${name}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/gallery/draw.cpp$") # a program of its own
  if(NOT sources)
    return()
  endif()

  add_library(${name} STATIC ${sources})
  target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
  if(name STREQUAL runtime)
    target_precompile_headers(${name} PRIVATE ${standard_headers})
  else()
    target_precompile_headers(${name} REUSE_FROM precompiled)
  endif()
  target_link_libraries(${name} PUBLIC ${latest_module})
  set(latest_module ${name} PARENT_SCOPE)
  test_program(${name} ${name})
endfunction()

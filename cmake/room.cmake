# room(NAME) makes the library NAME from src/NAME, and from tests/NAME its tests, tests_NAME. It is
# linked to the room made before it, and so to all above. A room without source files is left out.

# Where a new kernel scatters memory widely, AddressSanitizer of g++ 12 dies at random. `setarch -R`
# keeps memory in place; some containers forbid it.
execute_process(COMMAND setarch -R true RESULT_VARIABLE refused OUTPUT_QUIET ERROR_QUIET)
if(refused EQUAL 0)
  set(in_place setarch -R)
endif()

function(room name)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/${name}/*.cpp)
  file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tests/${name}/*.cpp)
  if(NOT sources)
    return()
  endif()

  add_library(${name} STATIC ${sources})
  target_include_directories(${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
  target_precompile_headers(${name} REUSE_FROM precompiled)
  target_link_libraries(${name} PUBLIC ${lowest_room})
  set(lowest_room ${name} PARENT_SCOPE)

  if(NOT tests)
    return()
  endif()
  add_executable(tests_${name} ${tests})
  target_precompile_headers(tests_${name} REUSE_FROM test_main)
  target_link_libraries(tests_${name} PRIVATE test_main localserver ${name})
  add_test(NAME ${name} COMMAND ${in_place} $<TARGET_FILE:tests_${name}> --gtest_brief=1
    WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
  set_tests_properties(${name} PROPERTIES TIMEOUT 300 ENVIRONMENT UBSAN_OPTIONS=print_stacktrace=1)
endfunction()

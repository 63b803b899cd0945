# room(NAME): the library NAME from src/NAME, and its tests, tests_NAME, from tests/NAME.
# A room is linked to the one made before it, and through that to all above. One without source
# files is left out.

set(standard_headers
  <algorithm> <array> <chrono> <cmath> <cstdint> <functional> <map> <memory> <optional> <set>
  <stdexcept> <string> <string_view> <unordered_map> <utility> <variant> <vector>)

# Precompiled once here for all rooms, and once more with GoogleTest for all tests.
file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/precompiled.cpp CONTENT "")
add_library(precompiled OBJECT ${PROJECT_BINARY_DIR}/precompiled.cpp)
target_precompile_headers(precompiled PRIVATE ${standard_headers})

add_library(test_main STATIC tests/main.cpp)
target_precompile_headers(test_main PRIVATE ${standard_headers} <gmock/gmock.h> <gtest/gtest.h>)
target_link_libraries(test_main PUBLIC GTest::gmock)

# Containers may forbid what `setarch -R` does: then the tests run without it.
execute_process(COMMAND setarch -R true RESULT_VARIABLE refused OUTPUT_QUIET ERROR_QUIET)
if(NOT refused)
  # AddressSanitizer of g++ 12 dies at random where a new kernel scatters memory widely.
  set(run_test setarch -R)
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

  if(tests)
    add_executable(tests_${name} ${tests})
    target_precompile_headers(tests_${name} REUSE_FROM test_main)
    target_link_libraries(tests_${name} PRIVATE test_main ${name})
    add_test(NAME ${name} COMMAND ${run_test} $<TARGET_FILE:tests_${name}> --gtest_brief=1
      WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
    set_tests_properties(${name} PROPERTIES TIMEOUT 300 ENVIRONMENT UBSAN_OPTIONS=print_stacktrace=1)
  endif()
endfunction()

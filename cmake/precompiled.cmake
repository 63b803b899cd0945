# The headers that nearly every file uses, precompiled once for the modules (`precompiled`) and once
# more, with GoogleTest, for the tests (`test_support`).

set(standard_headers
  <algorithm> <array> <chrono> <cmath> <cstdint> <filesystem> <functional> <map> <memory> <optional>
  <random> <set> <stdexcept> <string> <string_view> <unordered_map> <utility> <variant> <vector>)
set(runtime_headers
  <runtime/core/event.h> <runtime/data/record.h> <runtime/data/value.h> <runtime/world/world.h>
  <runtime/display/clip.h> <runtime/display/text/text_field.h>)

file(CONFIGURE OUTPUT ${PROJECT_BINARY_DIR}/precompiled.cpp CONTENT "")
add_library(precompiled OBJECT ${PROJECT_BINARY_DIR}/precompiled.cpp)
target_include_directories(precompiled PRIVATE ${PROJECT_SOURCE_DIR}/src)
target_precompile_headers(precompiled PRIVATE ${standard_headers} ${runtime_headers})

# The fixtures that the tests of all modules share.
file(GLOB sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tests/support/*.cpp)
add_library(test_support STATIC ${sources})
target_include_directories(test_support PUBLIC ${PROJECT_SOURCE_DIR} ${PROJECT_SOURCE_DIR}/src)
target_precompile_headers(test_support PRIVATE
  ${standard_headers} ${runtime_headers} <gmock/gmock.h> <gtest/gtest.h>)
target_link_libraries(test_support PUBLIC GTest::gmock)
# Each fixture is an object of its own, so that a test is linked only to the modules that it uses.
set_target_properties(test_support PROPERTIES UNITY_BUILD OFF)

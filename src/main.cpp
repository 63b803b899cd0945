#include <iostream>
#include <string>

int main() {
  for (std::string command; std::getline(std::cin, command);) {
    if (command == "quit") {
      std::cout << "ok" << std::endl;
      return 0;
    }
    std::cout << "error unknown command: " << command << std::endl;
  }
}

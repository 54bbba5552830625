// The readers of files from elsewhere, each as a function that takes any bytes. A reader may refuse them with an Error;
// anything else that goes wrong is a fault.
#pragma once

#include <string>
#include <vector>

struct Reader {
  const char* name;
  void (*read)(const std::string& bytes);
  std::vector<std::string> (*examples)();
};

const std::vector<Reader>& readers();

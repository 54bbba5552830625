// packer FOLDER FILE: makes a content package of a folder and tries it.
#include <fstream>
#include <iostream>

#include "platform/assets/Package.h"

using namespace platform;

int main(int argc, char** argv) {
  if (argc != 3) {
    std::cerr << "tools/pack-package FOLDER FILE\n";
    return 2;
  }
  try {
    std::string bytes = packFolder(argv[1]);
    auto load = Package::load(bytes, argv[2]);
    if (!load->done() || !load->package()) return 1;  // the log has said why
    for (const std::string& name : load->package()->objectNames()) {
      if (!load->package()->object(name)) return 1;
      std::cout << name << "\n";
    }
    std::ofstream file(argv[2], std::ios::binary);
    if (!(file << bytes).flush()) throw Error(std::string("Can't write ") + argv[2]);
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}

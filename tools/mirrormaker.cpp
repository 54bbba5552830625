// mirrormaker FOLDER [ADDRESS...]: see tools/make-mirror.
#include <iostream>

#include "content/delivery/MirrorMaker.h"

// Returns 2 for a call without a folder and 1 for a failure while the mirror is made.
int main(int argc, char** argv) {
  if (argc < 2) {
    std::cerr << "tools/make-mirror FOLDER [ADDRESS...]\n";
    return 2;
  }
  try {
    // With a folder alone both ends of the range are equal, and the list of servers is empty.
    const DeliveryList list = makeMirror({.folder = argv[1], .servers = List<std::string>(argv + 2, argv + argc)});
    float megabytes = 0;
    for (const ServedPackage& package : list.packages) megabytes += package.file_size;
    std::cout << list.packages.count() << " packages, " << fixed(megabytes, 1) << " MB, in " << argv[1] << "/mirror\n";
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}

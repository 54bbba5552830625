/*
 * Passes the command-line arguments, without the program's own name, to runProgram and returns its
 * result as the exit code.
 */
#include "core/Program.h"

int main(int argc, char** argv) { return runProgram({argv + 1, argv + argc}); }

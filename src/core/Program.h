// The game as a program: opens the first scene and runs frames until the player leaves.
#pragma once

int runProgram();

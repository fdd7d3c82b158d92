/*
 * Starts the game with the command line's arguments, without the program's name.
 */
#include "Engine/Program/Program.h"
#include "Folders.h"

int main(int count, char** arguments) {
    return Program::Main({arguments + 1, arguments + count}, "The Harbor", {ASSETS, BUILT_CONTENT});
}

/*
 * Hands the command line to App::Run and exits with its result.
 */
#include "engine/system/App.h"

int main(int argc, char** argv) {
  return App::Run(argc, argv);
}

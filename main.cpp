#include "engine/app/Program.h"
#include "engine/device/App.h"
#include "engine/device/Desktop.h"

int main(int argc, char** argv) {
  engine::App::Start({.arguments = {argv, argv + argc}});
  engine::InstallDesktopServices();
  engine::Program::Options options{.scene = "Showroom"};
  if (!engine::Program::ReadCommandLine(argc, argv, options)) return 2;
  return engine::App::End(engine::Program::Run(options));
}

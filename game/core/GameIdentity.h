#pragma once

#include "engine/device/App.h"

// This folder has what all of the game shares, and includes nothing else of it: config/, types/, utils/ and more. Here
// are the names of the game and of its scenes.

// What the engine is told of this game when a program starts: App::Start(GameIdentity({argv, argv + argc})).
inline engine::App::Settings GameIdentity(std::vector<std::string> arguments = {}) {
  return {.name = "Shooter",
          .identifier = "com.example.shooter",
          .version = "1.0.0",
          // The device's ids are among them: they alone open a guest's account.
          .secretNames = {"cckey", "req", "key", "regtoken", "token", "gmreq", "ge", "sig", "signature", "password",
                          "accessToken", "authCode", "secret", "did", "dui"},
          .arguments = std::move(arguments)};
}

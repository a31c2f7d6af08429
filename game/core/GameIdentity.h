#pragma once

#include "engine/device/App.h"

// This folder has the code that all of the game shares: config/, types/, utils/ and more. It includes no other folder
// of the game. This file has the game's identity.

// The settings with which a program starts the engine: App::Start(GameIdentity({argv, argv + argc})).
inline engine::App::Settings GameIdentity(std::vector<std::string> arguments = {}) {
  return {.name = "Shooter",
          .identifier = "com.example.shooter",
          .version = "1.0.0",
          // Parameters whose values are masked in logs. These include the ids of the device, because they are enough to
          // log in to a guest's account.
          .secretNames = {"cckey", "req", "key", "regtoken", "token", "gmreq", "ge", "sig", "signature", "password",
                          "accessToken", "authCode", "secret", "did", "dui"},
          .arguments = std::move(arguments)};
}

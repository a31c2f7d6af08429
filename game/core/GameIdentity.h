#pragma once

#include "engine/device/App.h"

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

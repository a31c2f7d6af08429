#pragma once

#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"

// The settings that differ between installations of the servers: the file assets/Config/Deployment.json.
struct Deployment {
  struct Region {
    std::string code;
    std::string url;  // ends in "/"
    static void Describe(engine::ClassBuilder<Region>& is);
  };

  std::vector<Region> regions;  // the first one is the default
  // The public key of the web servers' certificates: its DER encoding in upper-case hexadecimal digits. Used only on
  // platforms that are too old to verify certificates by themselves.
  std::string certificatePublicKey;
  std::vector<std::string> pingAddresses;  // IPv4 addresses that reply whenever there is an internet connection
  std::string storePage;                   // the game's page in the app store
  std::string subscriptionsPage;           // the store's page where players cancel subscriptions
  // Keys of the game for analytics and advertising services. A service without its key is disabled.
  std::string attributionKey, inviteTemplate, advertsKey;

  static Deployment& Current();  // read on first use; throws std::runtime_error with the reason if the file is invalid
  static void Describe(engine::ClassBuilder<Deployment>& is);
};

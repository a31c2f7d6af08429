#pragma once

#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"

// What differs from one installation of the servers to the next: the file assets/Config/Deployment.json.
struct Deployment {
  struct Region {
    std::string code;
    std::string url;  // ends in "/"
    static void Describe(engine::ClassBuilder<Region>& is);
  };

  std::vector<Region> regions;  // the first one is the default
  // The public key of the web servers' certificates: the DER form in upper-case hexadecimal digits. It is checked where
  // the platform is too old to check certificates by itself.
  std::string certificatePublicKey;
  std::vector<std::string> pingAddresses;  // IPv4: who answers where there is an internet
  std::string storePage;                   // the game's page in the app store
  std::string subscriptionsPage;           // where the store lets players end what renews itself
  // Services that measure or advertise know the game by these. Without its key, a service is off.
  std::string attributionKey, inviteTemplate, advertsKey;

  static Deployment& Current();  // read on first use; std::runtime_error says what is wrong with the file
  static void Describe(engine::ClassBuilder<Deployment>& is);
};

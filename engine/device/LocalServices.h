#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/device/AssetPacks.h"
#include "engine/device/Notifications.h"
#include "engine/device/PlatformAccounts.h"
#include "engine/device/RewardedAdverts.h"
#include "engine/device/Store.h"
#include "engine/device/SystemDialogs.h"
#include "engine/json/Json.h"
#include "engine/storage/SettingsFile.h"

// Services that desktops do not have, simulated by the game. The public fields determine the results. A file sets them
// for development, and tests may change them at any time.
//
//   auto& store = Store::Install(std::make_unique<LocalStore>());
//   store.buying = StoreCode::UserCanceled;
namespace engine {

// Functions that apply the sections of the JSON file, by the section's name.
using LocalSections = std::map<std::string_view, void (*)(const Json& section)>;

// Installs a simulated service, such as LocalStore, with the fields from its section of the JSON file.
template <class Side>
void InstallLocal(const Json& section) {
  auto side = std::make_unique<Side>();
  ReadJson(section, ClassOf<Side>(), side.get());
  Side::Install(std::move(side));
}

// Installs a service for each member of a JSON text. The members contain the services' fields:
//   { "store": { "products": [ ... ] }, "adverts": { "end": 2 }, "gameService": {} }
// The member "device" contains the DeviceFacts that differ from this machine. `more` adds sections for other services.
// Returns false and logs the reason if the text is invalid or names an unknown service. The other services are still
// installed.
bool InstallLocalServices(std::string_view json, const LocalSections& more = {});

// A question that a phone would ask the player. If `show` is set, it displays the question. Otherwise the services use
// the answer that their fields determine.
struct LocalQuestion {
  std::string title, text;
  std::vector<std::string> buttons;  // the last one means no

  using Show = Callback<const LocalQuestion&, const Callback<int>& /*the pressed button*/>;
  inline static Show show;
  // Asks the player. If `show` is not set, immediately calls `answer` with `otherwise`, the index of a button.
  void Ask(int otherwise, const Callback<int>& answer) const { show ? show(*this, answer) : answer(otherwise); }
};

class LocalStore : public Store {
 public:
  LocalStore();
  std::vector<StoreProduct> products;
  StoreCode connecting = StoreCode::Ok;
  StoreCode buying = StoreCode::Ok;
  bool isPaymentDelayed = false;  // purchases stay pending until ReceivePayments
  void ReceivePayments();
  // Shows the store's dialog, and then calls its second argument with whether the player buys. If `dialog` is empty,
  // the player always buys.
  Callback<const StoreProduct&, const Callback<bool>&> dialog;
  // Saves purchases in this file, so that they survive a restart, as in a real store. The signing key is saved, too.
  void SaveIn(const std::string& file);

  void Connect(Answer<> done) override;
  void Disconnect() override { _isConnected = false; }
  bool IsConnected() const override { return _isConnected; }
  void QueryProducts(const std::vector<std::string>& oneTimeIds, const std::vector<std::string>& subscriptionIds,
                     Answer<std::vector<StoreProduct>> done) override;
  void QueryPurchases(Answer<std::vector<StorePurchase>> done) override;
  Outcome Buy(const std::string& productId, const std::string& offerToken) override;
  void Consume(const std::string& purchaseToken, Answer<> done) override;
  void Acknowledge(const std::string& purchaseToken, Answer<> done) override;
  bool VerifySignature(const std::string& signature, const std::string& signedData) const override;
  static void Describe(ClassBuilder<LocalStore>&);

 private:
  void FinishBuying(const StoreProduct& product, bool isWanted);
  void SetState(StorePurchase& purchase, StorePurchase::State state) const;
  std::string Sign(const std::string& text) const;
  void DropEndedSubscriptions();
  void Save();

  bool _isConnected = false, _isBuying = false;
  std::vector<StorePurchase> _purchases;
  std::string _key;
  SettingsFile _file;
};

// Packs are files in `folder`. Missing ones are copied from `source`.
class LocalAssetPacks : public AssetPacks {
 public:
  std::string folder = "assets/packs/";
  std::string source;
  bool isConfirmed = true;  // whether the player agrees to large downloads

  void Locate(const std::string& pack, Answer<AssetPackPlace> done) override;
  void QueryState(const std::string& pack, Answer<AssetPackState> done) override;
  bool Fetch(const std::string& pack) override;
  bool CancelFetch(const std::string& pack) override;
  void Confirm(Answer<> done) override;
  static void Describe(ClassBuilder<LocalAssetPacks>&);

 private:
  struct Download;
  void Report(AssetPackState state);

  std::map<std::string, std::shared_ptr<Download>> _downloads;
};

class LocalPushMessages : public PushMessages {
 public:
  std::string token = "local-device";  // empty: requests fail
  std::string launchData;

  void RequestToken(Answer<std::string> done) override;
  void Subscribe(const std::string& topic, Answer<> done) override;
  void Unsubscribe(const std::string& topic, Answer<> done) override;
  std::string LaunchData() const override { return launchData; }
  void ClearLaunchData() override { launchData.clear(); }
  static void Describe(ClassBuilder<LocalPushMessages>&);
};

// Notifications that a phone would show later, even after the game has ended.
class LocalReminders : public LocalNotifications {
 public:
  std::map<int, Notification> waiting;

  bool Schedule(const Notification& notification) override;
  bool Cancel(int id) override { return waiting.erase(id) > 0; }
  int CancelAll() override { return static_cast<int>(std::exchange(waiting, {}).size()); }
  static void Describe(ClassBuilder<LocalReminders>&) {}
};

class LocalPermissions : public Permissions {
 public:
  std::vector<std::string> granted;
  bool isGiven = true;  // whether the player agrees when asked

  bool IsGranted(const std::string& permission) const override;
  bool ShouldExplain(const std::string& permission) const override;
  void Request(const std::string& permission, Answer<> done) override;
  static void Describe(ClassBuilder<LocalPermissions>&);

 private:
  std::vector<std::string> _refused;
};

class LocalPopups : public NativePopups {
 public:
  bool isAgreed = true;            // whether the player answers questions with yes
  std::vector<std::string> shown;  // the texts of all popups that were shown

  void ShowMessage(const std::string& title, const std::string& text, const std::string& button,
                   Answer<> done) override;
  void Ask(const std::string& title, const std::string& text, const std::string& yes, const std::string& no,
           Answer<bool> done) override;
  bool Toast(const std::string& text, float seconds) override;
  static void Describe(ClassBuilder<LocalPopups>&);
};

class LocalScreenKeyboard : public ScreenKeyboard {
 public:
  std::string typed = "typed";  // the text that the player enters
  bool isClosed = false;        // the player closes the keyboard immediately

  void Open(const std::string& text, const std::string& placeholder, Keys keys, bool isMultiline,
            Answer<std::string> done) override;
  static void Describe(ClassBuilder<LocalScreenKeyboard>&);
};

class LocalConsentForm : public ConsentForm {
 public:
  int error = 0;  // a ConsentError; 0: the form is shown
  ConsentStep step = ConsentStep::Form;

  void Show(Answer<ConsentStep> done) override;
  bool Reset() override;
  static void Describe(ClassBuilder<LocalConsentForm>&);
};

class LocalReviewPrompt : public ReviewPrompt {
 public:
  bool isShown = true;

  void Show(Answer<> done) override;
  static void Describe(ClassBuilder<LocalReviewPrompt>&);
};

class LocalGameService : public GameService {
 public:
  std::string playerId = "local-player", playerName = "Player";
  std::string accessCode = "local-access-code";
  bool isKnown = true;                         // the player can sign in without a dialog
  bool isAccepted = true;                      // the player accepts the dialog
  std::map<std::string, double> achievements;  // progress in percent, by id
  std::map<std::string, int64_t> scores;       // the best score, by leaderboard

  const Player* SignedInPlayer() const override { return _player.id.empty() ? nullptr : &_player; }
  void SignInSilently(Answer<> done) override { SignInIf(isKnown, done); }
  void SignIn(Answer<> done) override;
  void RequestAccessCode(Answer<std::string> done) override;
  void LoadAchievements(Answer<std::vector<Achievement>> done) override;
  void ReportAchievement(const std::string& id, double percent, Answer<> done) override;
  void ReportScore(const std::string& board, int64_t score, Answer<> done) override;
  static void Describe(ClassBuilder<LocalGameService>&);

 private:
  void SignInIf(bool isAllowed, Answer<> done);

  Player _player;
};

class LocalSocialNetwork : public SocialNetwork {
 public:
  std::string accessToken = "local-access-token";  // empty: the player cancels the login

  void Start(Answer<> done) override;
  bool IsStarted() const override { return _isStarted; }
  bool IsLoggedIn() const override { return _isLoggedIn; }
  void LogIn(const std::vector<std::string>& permissions, Answer<std::string> done) override;
  void LogOut() override { _isLoggedIn = false; }
  static void Describe(ClassBuilder<LocalSocialNetwork>&);

 private:
  bool _isStarted = false, _isLoggedIn = false;
};

class LocalAdverts : public RewardedAdverts {
 public:
  bool hasAdverts = true;
  AdvertEnd end = AdvertEnd::Finished;
  double revenue = 0;  // USD for each completed view

  void Start(const Settings& settings, Answer<> done) override;
  void Load(const std::string& unit, Answer<> done) override;
  bool IsReady() const override { return _isReady; }
  void Show(const std::string& placement, Answer<AdvertResult> done) override;
  static void Describe(ClassBuilder<LocalAdverts>&);

 private:
  bool _isStarted = false, _isReady = false;
  std::string _unit;
};

}  // namespace engine

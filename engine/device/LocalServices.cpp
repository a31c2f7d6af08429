#include "engine/device/LocalServices.h"

#include "engine/base/Log.h"
#include "engine/describe/ClassInfo.h"
#include "engine/device/App.h"
#include "engine/device/Device.h"
#include "engine/storage/Preferences.h"

namespace engine {

namespace {

void TakeFacts(const Json& section) {
  ReadJson(section, ClassOf<DeviceFacts>(), &Device());
}

const LocalSections kSections = {
    {"adverts", InstallLocal<LocalAdverts>},
    {"assetPacks", InstallLocal<LocalAssetPacks>},
    {"consentForm", InstallLocal<LocalConsentForm>},
    {"device", TakeFacts},
    {"gameService", InstallLocal<LocalGameService>},
    {"permissions", InstallLocal<LocalPermissions>},
    {"popups", InstallLocal<LocalPopups>},
    {"pushMessages", InstallLocal<LocalPushMessages>},
    {"reminders", InstallLocal<LocalReminders>},
    {"reviewPrompt", InstallLocal<LocalReviewPrompt>},
    {"screenKeyboard", InstallLocal<LocalScreenKeyboard>},
    {"socialNetwork", InstallLocal<LocalSocialNetwork>},
    {"store", InstallLocal<LocalStore>},
};

}  // namespace

bool InstallLocalServices(std::string_view json, const LocalSections& more) {
  bool isGood = true;
  try {
    const Json services = Json::ParseAuthored(json);
    for (const auto& [name, section] : services.Members()) {
      const LocalSections& sections = more.contains(name) ? more : kSections;
      if (const auto found = sections.find(name); found != sections.end()) {
        found->second(section);
      } else {
        Log::Error("[LocalServices] There is no service '{0}'", name);
        isGood = false;
      }
    }
  } catch (const JsonError& error) {
    Log::Exception("LocalServices", error);
    isGood = false;
  }
  return isGood;
}

// --- push messages

void LocalPushMessages::RequestToken(Answer<std::string> done) {
  if (token.empty()) return Refuse(done);
  Reply(done, kDone, token);
}
void LocalPushMessages::Subscribe(const std::string&, Answer<> done) {
  if (token.empty()) return Refuse(done);
  Reply(done, kDone);
}
void LocalPushMessages::Unsubscribe(const std::string& topic, Answer<> done) {
  Subscribe(topic, done);
}

ENGINE_DESCRIBE(LocalPushMessages) {
  is.Fields<&LocalPushMessages::token, &LocalPushMessages::launchData>();
}

bool LocalReminders::Schedule(const Notification& notification) {
  waiting[notification.id] = notification;
  return true;
}

// --- prompts

namespace {

// Returns the key of the preference that stores the player's answer to a question. A real device remembers such
// answers, too.
std::string KeyOf(const std::string& question) {
  return "SimulatedDevice/" + question;
}
constexpr const char* kConsent = "consent";

}  // namespace

bool LocalPermissions::IsGranted(const std::string& permission) const {
  return std::ranges::find(granted, permission) != granted.end() || Preferences::Has(KeyOf(permission));
}
bool LocalPermissions::ShouldExplain(const std::string& permission) const {
  return std::ranges::find(_refused, permission) != _refused.end();
}
void LocalPermissions::Request(const std::string& permission, Answer<> done) {
  if (IsGranted(permission)) return Reply(done, kDone);
  const LocalQuestion question{Format("Allow {0}?", App::Name()), permission, {"Allow", "Don't allow"}};
  question.Ask(isGiven ? 0 : 1, {this, [=, this](int button) {
                                   if (button == 0) Preferences::SetInt(KeyOf(permission), 1);
                                   if (button != 0) _refused.push_back(permission);
                                   Reply(done, button == 0 ? kDone : Outcome(1, "The player refused"));
                                 }});
}

ENGINE_DESCRIBE(LocalPermissions) {
  is.Fields<&LocalPermissions::granted, &LocalPermissions::isGiven>();
}

void LocalPopups::ShowMessage(const std::string& title, const std::string& text, const std::string& button,
                              Answer<> done) {
  shown.push_back(text);
  LocalQuestion{title, text, {button}}.Ask(0, {kNoOwner, [=](int) { Reply(done, kDone); }});
}
void LocalPopups::Ask(const std::string& title, const std::string& text, const std::string& yes, const std::string& no,
                      Answer<bool> done) {
  shown.push_back(text);
  const auto answer = [=](int button) { Reply(done, kDone, button == 0); };
  LocalQuestion{title, text, {yes, no}}.Ask(isAgreed ? 0 : 1, {kNoOwner, answer});
}
bool LocalPopups::Toast(const std::string& text, float) {
  shown.push_back(text);
  return true;
}

ENGINE_DESCRIBE(LocalPopups) {
  is.Fields<&LocalPopups::isAgreed>();
}

void LocalScreenKeyboard::Open(const std::string& text, const std::string&, Keys, bool, Answer<std::string> done) {
  Reply(done, isClosed ? Outcome(1, "The player closed the keyboard") : kDone, isClosed ? text : typed);
}

ENGINE_DESCRIBE(LocalScreenKeyboard) {
  is.Fields<&LocalScreenKeyboard::typed, &LocalScreenKeyboard::isClosed>();
}

void LocalConsentForm::Show(Answer<ConsentStep> done) {
  if (error != 0) return Reply(done, {error, "The form did not come"}, step);
  if (Preferences::Has(KeyOf(kConsent))) return Reply(done, kDone, step);
  const LocalQuestion form{"Personal adverts", "May adverts be chosen for you?", {"Consent", "Do not consent"}};
  form.Ask(0, {kNoOwner, [=, step = step](int) {
                 Preferences::SetInt(KeyOf(kConsent), 1);
                 Reply(done, kDone, step);
               }});
}
bool LocalConsentForm::Reset() {
  Preferences::Delete(KeyOf(kConsent));
  return true;
}

ENGINE_DESCRIBE(LocalConsentForm) {
  is.Fields<&LocalConsentForm::error, &LocalConsentForm::step>();
}

void LocalReviewPrompt::Show(Answer<> done) {
  if (!isShown) return Reply(done, {1, "The store did not ask"});
  const LocalQuestion prompt{Format("Do you enjoy {0}?", App::Name()), "Rate it in the store.", {"Rate", "Not now"}};
  prompt.Ask(0, {kNoOwner, [=](int) { Reply(done, kDone); }});
}

ENGINE_DESCRIBE(LocalReviewPrompt) {
  is.Fields<&LocalReviewPrompt::isShown>();
}

// --- accounts

namespace {

const Outcome kNotSignedIn{1, "The player is not signed in"};

}  // namespace

void LocalGameService::SignIn(Answer<> done) {
  if (isKnown) return SignInIf(true, done);
  const LocalQuestion dialog{"Game service", Format("Play as {0}?", playerName), {"Sign in", "No, thanks"}};
  dialog.Ask(isAccepted ? 0 : 1, {this, [=, this](int button) { SignInIf(button == 0, done); }});
}

void LocalGameService::SignInIf(bool isAllowed, Answer<> done) {
  if (isAllowed) _player = {playerId, playerName};
  Reply(done, SignedInPlayer() ? kDone : kNotSignedIn);
}

void LocalGameService::RequestAccessCode(Answer<std::string> done) {
  Log::MaskSecret(accessCode);
  if (!SignedInPlayer()) return Refuse(done, kNotSignedIn);
  Reply(done, kDone, accessCode);
}

void LocalGameService::LoadAchievements(Answer<std::vector<Achievement>> done) {
  if (!SignedInPlayer()) return Refuse(done, kNotSignedIn);
  std::vector<Achievement> all;
  for (const auto& [id, percent] : achievements) all.push_back({id, percent >= 100, percent});
  Reply(done, kDone, std::move(all));
}

void LocalGameService::ReportAchievement(const std::string& id, double percent, Answer<> done) {
  if (!SignedInPlayer()) return Refuse(done, kNotSignedIn);
  const auto found = achievements.find(id);
  if (found == achievements.end()) return Refuse(done, {1, "There is no such achievement"});
  found->second = std::max(found->second, percent);
  Reply(done, kDone);
}

void LocalGameService::ReportScore(const std::string& board, int64_t score, Answer<> done) {
  if (!SignedInPlayer()) return Refuse(done, kNotSignedIn);
  int64_t& best = scores.try_emplace(board, score).first->second;
  best = std::max(best, score);
  Reply(done, kDone);
}

ENGINE_DESCRIBE(LocalGameService) {
  is.Fields<&LocalGameService::playerId, &LocalGameService::playerName, &LocalGameService::accessCode,
            &LocalGameService::isKnown, &LocalGameService::isAccepted, &LocalGameService::achievements>();
}

void LocalSocialNetwork::Start(Answer<> done) {
  _isStarted = true;
  Reply(done, kDone);
}

void LocalSocialNetwork::LogIn(const std::vector<std::string>&, Answer<std::string> done) {
  Log::MaskSecret(accessToken);
  if (!_isStarted) return Refuse(done, {1, "The network's login has not been started"});
  const auto answer = [=, this](int button) {
    if (button != 0) return Refuse(done, {1, "The player closed the login"});
    _isLoggedIn = true;
    Reply(done, kDone, accessToken);
  };
  const LocalQuestion dialog{"Social network", "May the game know who you are?", {"Continue", "Cancel"}};
  dialog.Ask(accessToken.empty() ? 1 : 0, {this, answer});
}

ENGINE_DESCRIBE(LocalSocialNetwork) {
  is.Fields<&LocalSocialNetwork::accessToken>();
}

// --- adverts

void LocalAdverts::Start(const Settings&, Answer<> done) {
  _isStarted = true;
  Reply(done, kDone);
}

void LocalAdverts::Load(const std::string& unit, Answer<> done) {
  _unit = unit;
  _isReady = _isStarted && hasAdverts;
  Reply(done, _isReady ? kDone : Outcome(1, "There is no advert"));
}

void LocalAdverts::Show(const std::string& placement, Answer<AdvertResult> done) {
  if (!_isReady) return Refuse(done, {1, "No advert is loaded"});
  _isReady = false;
  constexpr AdvertEnd kEnds[] = {AdvertEnd::Finished, AdvertEnd::Skipped, AdvertEnd::Failed};
  const auto finish = [=, this](int button) {
    const AdvertEnd end = kEnds[button];
    Reply(done, end == AdvertEnd::Failed ? Outcome(1, "The advert could not be shown") : kDone,
          {.end = end, .placement = placement, .unit = _unit, .network = "local", .revenue = revenue});
  };
  const LocalQuestion film{"Advert", placement, {"Watch to the end", "Skip", "It fails"}};
  film.Ask(static_cast<int>(std::ranges::find(kEnds, end) - kEnds), {this, finish});
}

ENGINE_DESCRIBE(LocalAdverts) {
  is.Fields<&LocalAdverts::hasAdverts, &LocalAdverts::end, &LocalAdverts::revenue>();
}

}  // namespace engine

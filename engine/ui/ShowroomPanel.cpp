// The showroom's screen: each kind of widget at work on the fighter.

#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/render/Visual.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Unicode.h"
#include "engine/ui/List.h"
#include "engine/ui/Theme.h"
#include "engine/ui/Tween.h"
#include "engine/ui/Widgets.h"

namespace engine {

namespace {

struct Outfit {
  const char* name;
  const char* place;
  Color cloth;
};
// The index of an entry is what _outfit stores, so the order here is also the order of the rows,
// and the first outfit is the one worn at the start.
constexpr Outfit kOutfits[] = {{"Ranger", "Forests and hills", Color::FromBytes(255, 255, 255)},
                               {"Desert", "Sand and stone", Color::FromBytes(255, 220, 190)},
                               {"Harbour", "Docks and containers", Color::FromBytes(150, 210, 255)},
                               {"Night", "Where nobody sees you", Color::FromBytes(110, 115, 130)},
                               {"Ember", "For those who want to be seen", Color::FromBytes(255, 130, 90)}};

// One outfit in the list.
class OutfitRow : public Component {
 public:
  static OutfitRow& Make(SceneObject& parent) {
    const Theme& theme = Theme::Current();
    SceneObject& object = widgets::AddImage(parent, "Outfit", Shape::Card, theme.card).Owner();
    object.AddComponent<LayoutElement>().SetPreferredSize({-1, 68});
    object.AddComponent<Button>();
    OutfitRow& row = object.AddComponent<OutfitRow>();
    row._color = &widgets::AddImage(object, "Color", Shape::Round);
    row._color->Rectangle().Place({0, 0.5f}, {18, 0}, {30, 30});
    row._name = &widgets::AddText(object, "Name", {});
    row._name->SetFace(FontFace::Bold);
    row._name->SetAlign(TextAlign::BottomLeft);
    // The row is 68 high. The name leaves 32 below itself and the place leaves 36 above, so their
    // boxes meet at 68 - 32 = 36, and the bottom and top alignment pull both texts to that line.
    row._name->Rectangle().Fill(64, 8, 12, 32);
    row._place = &widgets::AddText(object, "Place", {});
    row._place->SetFontSize(theme.smallSize);
    row._place->SetColor(theme.textSoft);
    row._place->SetAlign(TextAlign::TopLeft);
    row._place->Rectangle().Fill(64, 36, 12, 4);
    row._frame = &widgets::AddImage(object, "Frame", Shape::CardFrame, theme.accent);
    // The frame covers the whole row, so it has to stay out of the way of clicks meant for the
    // button.
    row._frame->SetPointerTarget(false);
    row._frame->Rectangle().Fill();
    return row;
  }

  // Sets both the chosen and the plain look each time, because a click refills the list and the
  // row that was chosen before must lose its accent and frame.
  void Fill(const Outfit& outfit, bool isChosen) {
    const Theme& theme = Theme::Current();
    _name->SetText(ToUpper(outfit.name));
    _name->SetColor(isChosen ? theme.accent : theme.text);
    _place->SetText(outfit.place);
    // The sample is darker than the colour that the fighter's material gets: white cloth shows as
    // 0.62, 0.64, 0.5.
    _color->SetColor(outfit.cloth * Color{0.62f, 0.64f, 0.5f});
    _frame->Owner().SetActive(isChosen);
  }

  static void Describe(ClassBuilder<OutfitRow>& is) {
    is.Fields<&OutfitRow::_color, &OutfitRow::_frame, &OutfitRow::_name, &OutfitRow::_place>();
  }

 private:
  Ref<Image> _color, _frame;
  Ref<Text> _name, _place;
};

// Builds the widgets once in OnCreate; after that the handlers change the state and OnLateFrame
// moves the name plate. The fighter is optional: without one the widgets still work, but nothing
// is turned, tinted or followed.
class ShowroomPanel : public Component {
 public:
  void OnCreate() override;
  void OnLateFrame() override;

 private:
  void MakeNamePlate();
  void MakePanel();
  void FillOutfits();
  void OnNameChanged(const std::string& name);
  void OnTurned(float degrees);
  void OnReadyClicked();

  Ref<SceneObject> _fighter;
  float _fighterTurn = 0;
  int _outfit = 0;
  bool _isReady = false;
  Ref<UiRect> _namePlate;
  Ref<Text> _plateName, _state, _readyLabel;
  ListOf<OutfitRow> _outfits;
};

void ShowroomPanel::OnCreate() {
  _fighter = Scenes::FindObject("Fighter");
  // Remembered before the slider can move anything, because OnTurned counts from this angle.
  if (_fighter) _fighterTurn = _fighter->LocalEulerAngles().y;
  MakeNamePlate();
  MakePanel();
  FillOutfits();
  // MakePanel sets the field's text before it adds the handler, so the plate gets its first name
  // here. Keep both texts equal, and call this only after MakeNamePlate has made _plateName.
  OnNameChanged("Ranger_07");
}

void ShowroomPanel::MakeNamePlate() {
  const Theme& theme = Theme::Current();
  Image& plate = widgets::AddImage(Owner(), "NamePlate", Shape::Card, theme.panel);
  plate.Rectangle().Place({0, 0}, {}, {230, 58});
  // The pivot is the middle of the lower edge, so the point that OnLateFrame sets is where the
  // plate stands, and the plate rises above it.
  plate.Rectangle().SetPivot({0.5f, 0});
  _namePlate = &plate.Rectangle();
  _plateName = &widgets::AddText(plate.Owner(), "Name", {});
  _plateName->SetFace(FontFace::Bold);
  // The player types this text, so it is shown as it stands, while the About text in the panel
  // relies on tags for colour and bold.
  _plateName->SetRich(false);
  _plateName->SetAlign(TextAlign::Center);
  // Lets a long call sign shrink to fit; the input field allows up to 16 characters.
  _plateName->SetBestFitMinSize(12);
  _plateName->Rectangle().Fill(10, 4, 10, 24);
  _state = &widgets::AddText(plate.Owner(), "State", "GETTING READY");
  _state->SetFontSize(16);
  _state->SetAlign(TextAlign::Center);
  _state->SetColor(theme.textSoft);
  _state->Rectangle().Fill(10, 32, 10, 6);
}

void ShowroomPanel::MakePanel() {
  const Theme& theme = Theme::Current();
  Image& panel = widgets::AddImage(Owner(), "Panel", Shape::Panel, theme.panel);
  // The panel is tied to the left edge and follows the height of the screen, with 48 free at the
  // left, top and bottom and a fixed width of 500.
  panel.Rectangle().SetAnchors({0, 0}, {0, 1});
  panel.Rectangle().SetOffsets({48, 48}, {48 + 500, -48});
  VerticalLayout& layout = panel.Owner().AddComponent<VerticalLayout>();
  layout.SetPadding({32, 26, 32, 32});
  layout.SetSpacing(theme.gap);
  layout.SetControls(true, true);
  // Children are widened to the panel but not stretched in height. The spare height goes to the
  // outfit list, which asks for it with a flexible height of 1.
  layout.SetExpands(true, false);

  widgets::AddHeading(panel.Owner(), "Title", "LOCKER ROOM");
  Text& about = widgets::AddText(panel.Owner(), "About",
                                 "The next match starts on <color=#ffb224>Container Yard</color>. Dress for it: "
                                 "<b>who is not seen is not hit</b>.");
  about.SetColor(theme.textSoft);

  const auto caption = [&](const char* text) {
    Text& label = widgets::AddText(panel.Owner(), "Caption", text);
    label.SetFontSize(16);
    label.SetFace(FontFace::Bold);
    label.SetColor(theme.accent);
    label.SetAlign(TextAlign::BottomLeft);
  };
  caption("CALL SIGN");
  InputField& name = widgets::AddInputField(panel.Owner(), "CallSign", "Your call sign");
  name.SetCharacterLimit(16);
  name.SetText("Ranger_07");
  name.OnChanged.Add(this, &ShowroomPanel::OnNameChanged);

  caption("TURN");
  Slider& turn = widgets::AddSlider(panel.Owner(), "Turn");
  turn.SetRange(-180, 180);
  turn.OnChanged.Add(this, &ShowroomPanel::OnTurned);

  caption("OUTFIT");
  ScrollView& outfits = widgets::AddScrollView(panel.Owner(), "Outfits");
  LayoutElement& room = outfits.Owner().AddComponent<LayoutElement>();
  room.SetPreferredSize({-1, 100});
  room.SetFlexible({0, 1});
  // Only one row is made by hand, however many outfits there are. The count is passed to FillList
  // in FillOutfits.
  OutfitRow::Make(outfits.Content()->Owner());
  _outfits = outfits.Content();

  Button& ready = widgets::AddMainButton(panel.Owner(), "Ready", "READY FOR BATTLE");
  // Relies on the main button having a child named "Label" with a Text. OnReadyClicked rewrites
  // it.
  _readyLabel = ready.Owner().Find("Label")->GetComponent<Text>();
  ready.OnClick.Add(this, &ShowroomPanel::OnReadyClicked);

  TweenPosition& slide = panel.Owner().AddComponent<TweenPosition>();
  slide.SetTo(panel.Rectangle().AnchoredPosition());
  // The panel's right edge rests at 48 + 500 = 548, so a start 600 further left puts it at -52,
  // fully outside the screen. The end is read from the rectangle, so this has to follow
  // SetOffsets.
  slide.SetFrom(slide.To() - Vec2{600, 0});
  slide.SetDuration(0.35f);
  slide.ResetToBeginning();
  slide.PlayForward();
}

// Brings the rows and the fighter's colour in line with _outfit. OnCreate calls it once and each
// click calls it again, so changing _outfit and calling this is all that a new choice takes.
void ShowroomPanel::FillOutfits() {
  FillList(_outfits, static_cast<int>(std::size(kOutfits)), [&](int index, OutfitRow& row) {
    row.Fill(kOutfits[index], index == _outfit);
    Button& button = *row.GetComponent<Button>();
    // A row that is filled again would otherwise keep its earlier handler and react several times
    // to one click.
    button.OnClick.RemoveAll();
    button.OnClick.Add(this, [this, index] {
      _outfit = index;
      FillOutfits();
    });
  });
  Visual* const visual = _fighter ? _fighter->GetComponent<Visual>() : nullptr;
  if (visual) visual->OwnMaterial().SetMainColor(kOutfits[_outfit].cloth);
}

void ShowroomPanel::OnNameChanged(const std::string& name) {
  _plateName->SetText(name.empty() ? "?" : name);
}

// The angle is absolute, not added to the last one: with a start of 30, the slider at 180 gives
// -150, and at 0 it gives 30 again. The tilt around x and z is set to 0.
void ShowroomPanel::OnTurned(float degrees) {
  if (_fighter) _fighter->SetLocalEulerAngles({0, _fighterTurn - degrees, 0});
}

// The button names what the next click does, while the plate names the present state, so the two
// texts differ on purpose.
void ShowroomPanel::OnReadyClicked() {
  _isReady = !_isReady;
  const Theme& theme = Theme::Current();
  _readyLabel->SetText(_isReady ? "WAIT, NOT YET" : "READY FOR BATTLE");
  _state->SetText(_isReady ? "READY" : "GETTING READY");
  _state->SetColor(_isReady ? theme.good : theme.textSoft);
}

// The plate stays over the fighter's head.
void ShowroomPanel::OnLateFrame() {
  const Camera* const camera = Camera::Main();
  if (!camera || !_fighter) return;
  const Vec3 head = camera->WorldToScreen(_fighter->Position() + Vec3{0, 1.88f, 0});
  // Only the screen position is used; the depth from WorldToScreen is dropped to keep the plate in
  // the plane of the canvas.
  _namePlate->Owner().SetPosition({head.x, head.y, 0});
}

// Wherever the stage stands.
void Open(const Scene&) {
  if (Scenes::FindObject("Showroom")) widgets::AddCanvas("ShowroomScreen").Owner().AddComponent<ShowroomPanel>();
}

// Initialising this constant adds the hook when the program starts, so no other code has to call
// Open. The comma expression only supplies a value to store.
[[maybe_unused]] const bool isHooked = (Scenes::OnLoaded.Add(&Open), true);

}  // namespace

}  // namespace engine

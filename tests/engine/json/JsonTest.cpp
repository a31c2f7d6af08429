#include "engine/json/Json.h"

#include <gtest/gtest.h>

#include "engine/base/Math.h"

using namespace engine;

namespace {

ENGINE_ENUM(Rarity, uint8_t, Common = 1, Rare = 2, Epic = 5);

struct Price {
  int coins = 0;
  uint8_t kind = 7;
  static void Describe(ClassBuilder<Price>& is);
};

struct Reply {
  bool result = false;
  std::string page = "none";
  static void Describe(ClassBuilder<Reply>& is);
};

struct ShopReply : Reply {
  std::optional<Price> sale;
  std::unique_ptr<Price> old;
  std::vector<Price> prices;
  std::array<int16_t, 2> slots{3, 4};
  std::map<std::string, std::string> texts;
  std::map<int, int64_t> scores;
  std::map<Rarity, float> chances;
  Rarity rarity = Rarity::Common;
  uint64_t room = 0;
  Vec3 place;
  Color colour;
  Json extra;
  static void Describe(ClassBuilder<ShopReply>& is);
};

struct Icon : Object {};
struct Button {
  std::vector<Ref<Icon>> icons;
  static void Describe(ClassBuilder<Button>& is);
};

std::string ErrorOf(const std::function<void()>& action) {
  try {
    action();
  } catch (const JsonError& error) {
    return error.what();
  }
  return {};
}

}  // namespace

ENGINE_DESCRIBE(Price) {
  is.Fields<&Price::coins, &Price::kind>();
}
ENGINE_DESCRIBE(Reply) {
  is.Fields<&Reply::result, &Reply::page>();
}
ENGINE_DESCRIBE(ShopReply) {
  is.Base<Reply>();
  is.Fields<&ShopReply::sale, &ShopReply::old, &ShopReply::prices, &ShopReply::slots, &ShopReply::texts,
            &ShopReply::scores, &ShopReply::chances, &ShopReply::rarity, &ShopReply::room, &ShopReply::place,
            &ShopReply::colour, &ShopReply::extra>();
}
ENGINE_DESCRIBE(Button) {
  is.Fields<&Button::icons>();
}

TEST(Json, ReadsWhatIsNotThereAsNothing) {
  const Json json =
      Json::Parse(R"({"id": "15", "n": -17.9, "big": 18446744073709551615, "list": [1, null], "id": "16"})");
  EXPECT_EQ(json["id"].Int(), 16);
  EXPECT_EQ(json["id"].Number(), 0);
  EXPECT_EQ(json["n"].Int(), -17);
  EXPECT_EQ(json["n"].UInt64(), 0u);
  EXPECT_EQ(json["big"].UInt64(), UINT64_MAX);
  EXPECT_EQ(json["big"].Int64(), INT64_MAX);
  EXPECT_EQ(json["list"][0].Int(), 1);
  EXPECT_TRUE(json["list"][1].IsNull());
  EXPECT_TRUE(json["list"][2]["gone"][7].IsNull());
  EXPECT_EQ(json["list"].Text(), "");
  EXPECT_FALSE(json.Has("gone"));
}

TEST(Json, LetsAPartOutliveItsTree) {
  std::string names;
  for (const Json& item : Json::Parse(R"({"d": [{"name": "a name that is too long for its string"}]})")["d"].Items()) {
    names += item["name"].Text();
  }
  EXPECT_EQ(names, "a name that is too long for its string");
}

TEST(Json, WritesWhatItReadInTheSameOrder) {
  for (const char* text : {R"({"z":1,"a":[true,null,{}],"n":0.1,"f":2.0,"t":"\"\\\n\u0001й"})", "[]", "-1", "9.09e+93",
                           "18446744073709551615"}) {
    EXPECT_EQ(Json::Parse(text).Write(), text);
  }
  Json json;
  json.Set("name", "Ann");
  json.Set("alpha", 0.1f);
  json.Set("name", Json::Array({1, "two"}));
  json.Set("gone", 1);
  json.Remove("gone");
  EXPECT_EQ(json.Write(JsonStyle::Pretty), "{\n  \"name\": [\n    1,\n    \"two\"\n  ],\n  \"alpha\": 0.1\n}");
}

TEST(Json, RefusesMalformedTexts) {
  const std::string deep(100'000, '[');
  for (const std::string& text : {std::string(), std::string("{"), std::string("[1,]"), std::string("[1] x"),
                                  std::string("// a\n1"), std::string("nul"), std::string("\"\\u12\""), deep}) {
    EXPECT_THROW(Json::Parse(text), JsonError) << text.substr(0, 20);
  }
  EXPECT_EQ(ErrorOf([] { Json::Parse("{\n\"a\": 1,\n\"b\" 2}"); }).substr(0, 7), "line 3:");
  EXPECT_THROW(Json::ParseAuthored("/\n"), JsonError);
  EXPECT_EQ(Json::ParseAuthored("[1, // one\n 2,]").Write(), "[1,2]");
}

TEST(JsonRecord, TakesWhatItKnowsAndKeepsTheRest) {
  const auto reply = FromJson<ShopReply>(R"({
    "unknown": {"a": [1]}, "page": null, "result": true, "sale": {"coins": 5}, "old": null, "prices": [{"kind": 255}, {}],
    "texts": {"ru": "да"}, "scores": {"-3": 9007199254740993}, "chances": {"2": 0.5, "Epic": 1},
    "rarity": "Rare", "room": 18446744073709551615, "place": {"x": 1, "z": 3, "y": 2}, "colour": [1, 0, 0], "extra": [1]})");
  EXPECT_TRUE(reply.result);
  EXPECT_EQ(reply.page, "none");
  EXPECT_EQ(reply.sale->coins, 5);
  EXPECT_EQ(reply.old, nullptr);
  EXPECT_EQ(reply.prices.at(0).kind, 255);
  EXPECT_EQ(reply.prices.at(1).kind, 7);
  EXPECT_EQ(reply.slots[1], 4);
  EXPECT_EQ(reply.texts.at("ru"), "да");
  EXPECT_EQ(reply.scores.at(-3), 9007199254740993);
  EXPECT_EQ(reply.chances.at(Rarity::Rare), 0.5f);
  EXPECT_EQ(reply.chances.at(Rarity::Epic), 1);
  EXPECT_EQ(reply.rarity, Rarity::Rare);
  EXPECT_EQ(reply.room, UINT64_MAX);
  EXPECT_EQ(reply.place, (Vec3{1, 2, 3}));
  EXPECT_EQ(reply.colour, (Color{1, 0, 0, 1}));
  EXPECT_EQ(reply.extra[0].Int(), 1);
  // Reading and writing the result again must not change it.
  const std::string text = ToJson(reply);
  EXPECT_EQ(ToJson(FromJson<ShopReply>(text)), text);
}

TEST(JsonRecord, WritesMembersAsDeclared) {
  ShopReply reply;
  reply.sale.emplace();
  reply.chances[Rarity::Epic] = 0.1f;
  EXPECT_EQ(ToJson(reply),
            R"({"result":false,"page":"none","sale":{"coins":0,"kind":7},"old":null,"prices":[],"slots":[3,4],)"
            R"("texts":{},"scores":{},"chances":{"5":0.1},"rarity":1,"room":0,"place":"0, 0, 0","colour":"#FFFFFFFF",)"
            R"("extra":null})");
}

TEST(JsonRecord, TellsNoRecordFromAnEmptyOne) {
  EXPECT_FALSE(FromJson<std::optional<Price>>(""));
  EXPECT_FALSE(FromJson<std::optional<Price>>("null"));
  EXPECT_TRUE(FromJson<std::optional<Price>>("{}"));
  EXPECT_EQ(FromJson<Price>("").kind, 7);
  EXPECT_EQ((FromJson<std::map<std::string, int>>(R"({"a": 1})").at("a")), 1);
}

TEST(JsonRecord, RefusesWhatDoesNotFit) {
  const struct {
    const char* text;
    const char* where;
  } cases[] = {{R"([])", "document"},
               {R"({"prices": [{}, {"kind": 256}]})", "prices[1].kind"},
               {R"({"prices": [{"kind": -1}]})", "prices[0].kind"},
               {R"({"sale": {"coins": 2147483648}})", "sale.coins"},
               {R"({"sale": {"coins": 1.5}})", "sale.coins"},
               {R"({"sale": {"coins": "1"}})", "sale.coins"},
               {R"({"sale": []})", "sale"},
               {R"({"room": 18446744073709551616})", "room"},
               {R"({"room": -1})", "room"},
               {R"({"slots": [1, 2, 3]})", "slots"},
               {R"({"scores": {"x": 1}})", "scores.x"},
               {R"({"rarity": "Mythic"})", "rarity"},
               {R"({"rarity": 256})", "rarity"},
               {R"({"chances": {"1": 1e39}})", "chances.1"},
               {R"({"place": [1, 2]})", "place"},
               {R"({"result": 1})", "result"}};
  for (const auto& [text, where] : cases) {
    const std::string error = ErrorOf([&, text = text] { FromJson<ShopReply>(text); });
    EXPECT_EQ(error.substr(0, error.find(':')), where) << text << " " << error;
  }
}

TEST(JsonRecord, LeavesReferencesToTheCaller) {
  Icon first, second;
  std::vector<std::pair<std::string, void*>> wanted;
  Button button;
  ReadJson(Json::Parse(R"({"icons": ["first", "second"]})"), ClassOf<Button>(), &button,
           [&](const Json& json, const TypeInfo&, void* reference) {
             wanted.push_back({json.Text(), reference});
           });
  const TypeInfo& type = TypeOf<Ref<Icon>>();
  for (const auto& [name, reference] : wanted) type.setObject(reference, name == "first" ? &first : &second);
  EXPECT_EQ(button.icons.at(0), &first);
  EXPECT_EQ(button.icons.at(1), &second);
  EXPECT_THROW(FromJson<Button>(R"({"icons": ["first"]})"), JsonError);
}

TEST(Json, FindsKeysInLargeObjects) {
  Json json;
  for (int i = 0; i < 50'000; ++i) json.Set(std::to_string(i), i);
  json.Remove("7");
  json.Set("8", -8);
  json.Set("new", 1);
  EXPECT_FALSE(json.Has("7"));
  EXPECT_EQ(json["8"].Int() + json["new"].Int() + Json(json)["49999"].Int(), 49'992);
}

// The player's name and head, the question whether he is there, and his intelligence book.

#include "app/specs/SmallSpecs.h"
#include "config/combat/PlaneTables.h"
#include "config/general/GoodsTables.h"
#include "config/general/PlayerTables.h"
#include "config/types/ItemIds.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/city/DecorationHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "effects/EffectValue.h"
#include "engine/core/Random.h"
#include "engine/io/Md5.h"
#include "engine/text/Encode.h"
#include "engine/text/Format.h"
#include "engine/text/Utf.h"
#include "engine/time/DateTime.h"
#include "player/bigbook/BigBookDataProvider.h"
#include "player/heads/PlayerPicCtrl.h"

namespace {

// ---- his name ----

bool IsNameTaken(DevPlayer& player, const std::string& name) {
    // Compares exactly, so names that differ in case are different names.
    return std::ranges::any_of(player.Server.Players(),
                               [&](DevPlayer* other) { return (*other)["user"]["name"].Text() == name; });
}

// After each hundred tries he is asked whether he is there: they may come from a script.
DevValue CheckName(DevPlayer& player, const SFSObject& body) {
    DevValue& namesTried = player.Kept["namesTried"];
    namesTried += 1;
    if (namesTried.Int() % 100 == 0) player.Raise("captcha");
    const std::string name = body.EnsureGetUtfString("nickName");
    // -1 means taken. The length is in UTF-16 units, so an emoji outside the basic plane counts as
    // two.
    return {{"exist", IsNameTaken(player, name) ? -1 : 0}, {"length", static_cast<int32_t>(Utf16Length(name))}};
}

DevValue ChangeName(DevPlayer& player, const SFSObject& body) {
    const std::string name = body.EnsureGetUtfString("nickName");
    // Asked again here, because CheckName reserves nothing.
    if (name.empty() || IsNameTaken(player, name)) throw DevError("player_name_taken");
    if (player["user"]["modify_name"].Bool()) {  // the first change is free
        // Read before Take, which may use up the last card. Without a card he pays its price in
        // gold.
        const bool hasCard = player.Has({DevReward::Goods(ItemIds::RenameCard, 1)});
        player.Take(
            {hasCard ? DevReward::Goods(ItemIds::RenameCard, 1)
                     : DevReward(EnumRewardType::R_GOLD, GoodsConfig::GetDataById(ItemIds::RenameCard)->Gold_Price)});
        if (hasCard) player.PushItem(ItemIds::RenameCard);
    }
    player["user"].Merge({{"name", name}, {"nickName", name}, {"modify_name", true}});  // both names are the same
    return {{"status", 0}, {"gold", player.Gold()}};  // without "status" the client says that the name is under review
}

// ---- his head. The last upload is kept and shown at once, and passes its review a little later ----

constexpr int32_t acceptedHead = 1, headInReview = 3, secondsOfReview = 30;

// Gives what stands between the two marks: nothing if the first is missing, all the rest if only
// the second is. From "gameuid":77} TakeUpload gets 77. The result is a view into the text and
// must not outlive it.
std::string_view TextBetween(std::string_view text, std::string_view before, std::string_view after) {
    const size_t found = text.find(before);
    if (found == text.npos) return {};
    text.remove_prefix(found + before.size());
    return text.substr(0, text.find(after));
}

// Runs at each login and right after an upload, and puts the kept picture at its web path again.
// The unused parameter lets it serve as an event handler.
void PublishHead(DevPlayer& player, const DevValue& = {}) {
    const DevValue& head = std::as_const(player.Kept)["head"];
    if (head.IsNone()) return;
    const std::string& uid = player.GameUid;
    // The folder is the end of the uid: 123456789 lies in 456789, and a uid of fewer than six
    // characters is taken whole. The version is part of the hashed name, so a new version gets
    // another path. A picture that can't be decoded is published empty.
    player.Server.Publish("/qn/img/" + uid.substr(uid.size() - std::min<size_t>(uid.size(), 6)) + "/" +
                              Md5Text(uid + "_" + head["version"].Text()) + ".jpg",
                          FromBase64(head["picture"].Text()).value_or(""));
}

std::string TakeUpload(DevServer& server, const WebRequest& form) {
    // The form arrives as raw text and without a player, so he is found by the uid in it.
    DevPlayer* player = server.FindPlayer(std::string(TextBetween(form.body, "\"gameuid\":", "}")));
    const int32_t version = DevValue(TextBetween(form.body, "\"photo_seq\":\"", "\"")).Int();
    // The test for an unknown player must stay first, since the others read from him. Also refused
    // are a key that doesn't fit the uid and version, and an upload before the waiting time is
    // over.
    if (!player || TextBetween(form.body, "\"authkey\":\"", "\"") != PlayerPicCtrl::AuthKey(player->GameUid, version) ||
        player->Now() < player->Kept["nextUpload"].Long())
        return R"({"error": "refused"})";
    // The form's first line is its boundary; with a line break before it, it marks where the
    // picture ends.
    const std::string boundary = "\r\n" + form.body.substr(0, form.body.find("\r\n"));
    player->Kept["head"] = {{"version", version},
                            {"picture", Base64(TextBetween(form.body, "image/jpg\r\n\r\n", boundary))}};
    PublishHead(*player);
    return "{}";
}

DevValue UploadState(DevPlayer& player, const SFSObject&) {
    return {{"state", player.Now() < player.Kept["reviewedAt"].Long() ? headInReview : acceptedHead},
            {"nextUpdateTime", player.Kept["nextUpload"].Long()}};
}

DevValue TakeNewHead(DevPlayer& player, const SFSObject& body) {
    const int32_t version = std::as_const(player.Kept)["head"]["version"].Int();
    // An upload must have brought a higher version than the last one taken, so asking twice is
    // refused.
    if (version <= player["user"]["recordPicVer"].Int()) throw DevError("4100004");  // "Your picture couldn't be..."
    const DevValue versions = {{"picVer", version}, {"recordPicVer", version}};
    player["user"].Merge(versions);
    // Now() is in milliseconds, while Later takes seconds. The hour is far longer than the review,
    // so no upload can replace the picture while it is in review.
    player.Kept["nextUpload"] = player.Now() + DateTime::Hour;
    player.Kept["reviewedAt"] = player.Now() + secondsOfReview * 1000;
    player.Later(secondsOfReview, "head.reviewed");
    return UploadState(player, body).With(versions);
}

void TellReview(DevPlayer& player, const DevValue&) {
    // Sends the versions as they are now, so a portrait chosen during the review isn't undone.
    player.Push("push.picVer.update", player["user"].Only({"picVer", "recordPicVer"}).With({{"state", acceptedHead}}));
}

DevValue TakePortrait(DevPlayer& player, const SFSObject& body) {
    // Portraits share "picVer" with uploads, as numbers from HeroHeads on. "recordPicVer" stays,
    // and TakeNewHead goes on comparing with it.
    player["user"]["picVer"] = PlayerHeadSpec::HeroHeads + body.EnsureGetInt("h_id");
    return player["user"].Only({"picVer"});
}

// ---- the question ----

const DevRewards captchaReward = {{EnumRewardType::R_GOLD, 20}};

void AskQuestion(DevPlayer& player, const DevValue&) {
    // The upper bound is excluded, so both are from 2 to 49. 17 and 25 ask "17 + 25 = ?" and keep
    // 42.
    const int32_t a = Random::Range(2, 50), b = Random::Range(2, 50), now = static_cast<int32_t>(player.Now() / 1000);
    // Replaces an open question and its count of errors. The push takes just the two counts from
    // here, so that the answer isn't sent along.
    player.Kept["captcha"] = {{"answer", a + b}, {"wrong_times", 0}, {"max_times", 3}};
    player.Push("push.auth.hang.captcha", player.Kept["captcha"]
                                              .Only({"wrong_times", "max_times"})
                                              .With({{"type", 1},
                                                     {"qt", Format("{0} + {1} = ?", a, b)},
                                                     {"seconde_display", now + 120},  // it is shown again
                                                     {"end_time", now + 300},         // the client closes the game
                                                     {"reward", AsShortRecords(captchaReward)}}));
}

DevValue CheckAnswer(DevPlayer& player, const SFSObject& body) {
    DevValue& captcha = player.Kept["captcha"];
    // With three tries the third error closes the question: 3 >= 3. No question at all gives 0 >=
    // 0, so it is refused too.
    if (captcha["wrong_times"].Int() >= captcha["max_times"].Int()) throw DevError("player_nothing_to_claim");
    if (captcha["answer"].Text() != body.EnsureGetUtfString("as")) {
        captcha["wrong_times"] += 1;
        return {{"result", 0}, {"wrong_times", captcha["wrong_times"]}};
    }
    captcha = {};  // also without tries, so that no second answer is paid
    return {{"result", 1}, {"ra", player.Give(captchaReward)}};
}

// ---- the book. Only its category of skins is supported: each level of a permanent skin yields points ----

constexpr int32_t pointsPerLevel = 10;

// One skin in the book, as it stood when BookSkins read it. At level 3 with 20 points gained it
// has 3 * 10 - 20 = 10 new ones. For a skin that he lacks, the level -1 makes this negative, and
// NewPoints turns it into 0.
struct BookSkin {
    std::string id;
    int32_t level;  // -1: he lacks it
    int32_t maxLevel;
    int32_t gained;  // points that he has got for it so far
    int32_t MaxPoints() const { return maxLevel * pointsPerLevel; }
    int32_t NewPoints() const { return std::max(level * pointsPerLevel - gained, 0); }
    DevValue AsSent(int32_t points) const {
        return {{"spec_id", id}, {"lv", level}, {"n", points}, {"a_n", MaxPoints()}};
    }
};

std::vector<BookSkin> BookSkins(DevPlayer& player, int32_t category = static_cast<int32_t>(EnumBigBookResType::Skin)) {
    std::vector<BookSkin> skins;
    // Another category gives an empty list, so its pages are empty rather than refused.
    if (category != static_cast<int32_t>(EnumBigBookResType::Skin)) return skins;
    for (const IndividuationConfigLine& row : IndividuationConfig::DataList()) {
        if (row.Max_Level < 2) continue;  // it has no levels
        const std::string id = std::to_string(row.Id);
        const DevValue* skin = player["all_borders"].Find("id", id);
        // A skin that runs out some day counts as lacking, whatever its level.
        const bool isHis = skin && (*skin)["due"].Long() == forGood;
        skins.push_back({id, isHis ? (*skin)["level"].Int() : -1, row.Max_Level, player.Kept["book"][id].Int()});
    }
    return skins;
}

// Collects what the skins have yielded since the last call. What is paid is also added to the
// skin's entry in "book", so a second call finds nothing and replies with an empty value.
DevValue GainPoints(DevPlayer& player, const SFSObject& body) {
    DevValue gains = DevValue::List();
    int32_t total = 0;
    for (const BookSkin& skin : BookSkins(player, body.EnsureGetInt("c"))) {
        if (skin.NewPoints() == 0) continue;
        gains.Add(skin.AsSent(skin.NewPoints()));
        // skin keeps its old gained amount, so NewPoints still gives the same number on the next
        // line.
        player.Kept["book"][skin.id] += skin.NewPoints();
        total += skin.NewPoints();
    }
    if (total == 0) return {};
    player["resource"]["skin_point"] += total;
    return {{"res_n", player["resource"]["skin_point"]}, {"rwd_res", {{"a_n", total}, {"s", gains}}}};
}

DevValue TellCollection(DevPlayer& player, const SFSObject& body) {
    // Skins that he lacks are listed too, with level -1.
    DevValue lists = {{"c", DevValue::List()}, {"n", DevValue::List()}};
    for (const BookSkin& skin : BookSkins(player, body.EnsureGetInt("c")))
        lists[skin.gained >= skin.MaxPoints() ? "c" : "n"].Add(skin.AsSent(skin.gained));  // complete, or not yet
    return lists;
}

// ---- its skills, each category's for its own points ----

constexpr int32_t highestBookSkill = 10, powerPerBookSkillLevel = 200;

DevValue& BookSkillLevel(DevPlayer& player, int32_t id) { return player.Kept["bookSkills"][std::to_string(id)]; }
// 5 points for the first level, 50 for the tenth, 275 for all ten.
int32_t PointsForBookSkill(int32_t level) { return 5 * (level + 1); }

DevValue TellBookSkills(DevPlayer& player) {
    DevValue skills = DevValue::List();
    for (const DevValue& skill : player.Kingdom()["book"]["skills"]) {
        const int32_t level = BookSkillLevel(player, skill["id"].Int()).Int();
        skills.Add({{"itemId", skill["id"].Text()},
                    {"level", level},
                    {"max_lv", std::to_string(highestBookSkill)},
                    {"para1", skill["effect"].Text()},
                    {"para2", std::to_string(level)},
                    {"nextPara2", std::to_string(level + 1)},
                    {"science_condition", skill["after"]},
                    {"need_resource", PointsForBookSkill(level)}});
    }
    return {{"airForceScience", skills}};  // the client reads them like the planes' research
}

// Each level brings a percent. Games saved by older versions have skills that were never counted.
void CountBookSkills(DevPlayer& player, decltype(AddEffect)& add) {
    // The caller picks add: at login AddEffect, as the client adds the effects by itself; after a
    // raise TellEffect, which also sends them.
    for (const DevValue& skill : player.Kingdom()["book"]["skills"]) {
        DevValue& counted = player.Kept["bookEffects"][skill["id"].Text()];
        // Just the difference is added, so each login may run this: level 4 with 3 counted adds 1,
        // and the next time nothing.
        const int32_t levels = BookSkillLevel(player, skill["id"].Int()).Int() - counted.Int();
        if (levels <= 0) continue;
        add(player, skill["effect"].Int(), levels, GESourceType::None);
        counted = counted.Int() + levels;
    }
}

DevValue RaiseBookSkill(DevPlayer& player, const SFSObject& body) {
    const DevValue* skill = player.Kingdom()["book"]["skills"].Find("id", body.EnsureGetInt("itemId"));
    const auto row = skill ? Bigbook_SkillConfig::GetDataById((*skill)["id"].Int()) : nullptr;
    if (!row) throw DevError("bigbook_no_such_skill");
    const auto category = std::ranges::find(BigBookCategory::All, row->Plane_Id, &BigBookCategory::PlaneId);
    if (category == std::end(BigBookCategory::All)) throw DevError("bigbook_no_such_skill");
    // The order must follow the values of the category's Type, which is the index.
    constexpr const char* pointsOf[] = {"hero_point", "robot_point", "skin_point", "plane_point"};
    DevValue &level = BookSkillLevel(player, row->Id),
             &points = player["resource"][pointsOf[static_cast<int32_t>(category->Type)]];
    // A condition of 0 gives id 0 and level 0, which passes.
    const NeededLevel needed((*skill)["after"].Int());
    const int32_t cost = PointsForBookSkill(level.Int());
    if (level.Int() >= highestBookSkill || points.Int() < cost ||
        BookSkillLevel(player, needed.Id).Int() < needed.Level)
        throw DevError("bigbook_skill_refused");
    points -= cost;
    // Before CountBookSkills, which compares this level with the counted one.
    level += 1;
    CountBookSkills(player, TellEffect);
    DevValue& power = player["playerInfo"]["intelligentPower"];
    power += powerPerBookSkillLevel;
    return TellBookSkills(player).With({{"resource", player.Resources()}, {"power", power.Long()}});
}

}  // namespace

void AddProfileHandlers(DevServer& server) {
    server.Handle("user.check.nickName", CheckName);
    server.Handle("user.modify.nickName", ChangeName);

    server.On("login", PublishHead);
    // The handler keeps a reference, so the server has to outlive it.
    server.HandleWeb("json.php", [&server](const WebRequest& form) { return TakeUpload(server, form); });
    server.Handle("get.power.info", UploadState);  // despite its name
    server.Handle("user.update.picVer", TakeNewHead);
    server.On("head.reviewed", TellReview);
    server.Handle("pic.change", TakePortrait);

    server.On("captcha", AskQuestion);
    server.Handle("auth.hang.up.answer", CheckAnswer);

    server.On("login", [](DevPlayer& player, const DevValue&) { CountBookSkills(player, AddEffect); });
    server.Handle("intelligent.panel.info.get", [](DevPlayer& player, const SFSObject&) -> DevValue {
        // Tells whether points wait, without paying them; GainPoints does that.
        return {{"s_b", std::ranges::any_of(BookSkins(player), &BookSkin::NewPoints)}};
    });
    server.Handle("intelligent.category.panel.get", GainPoints);
    server.Handle("intelligent.category.collect.status", TellCollection);
    server.Handle("intelligent.skill.data.init",
                  [](DevPlayer& player, const SFSObject&) { return TellBookSkills(player); });
    server.Handle("intelligent.skill.unlock", RaiseBookSkill);
}

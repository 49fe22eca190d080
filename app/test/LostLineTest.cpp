// Where the line is cut just after the game server has done what he asked, the reply and the pushes are lost. The short
// login that follows must tell the client all that the next full one would.

#include "activities/battles/fourking/FourKingActivity.h"
#include "activities/games/toyadventure/ActivityToyAdventure.h"
#include "activities/stores/pointdiscount/PointDiscountSeasonActivity.h"
#include "app/test/NumbersTest.h"
#include "config/types/AttributeType.h"
#include "config/types/GameEffect.h"
#include "devserver/DevCommands.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "effects/BuffComputationSystem.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/MonthCardDataProvider.h"

namespace {

class LostLineTest : public NumbersTest {
protected:
    static Numbers WhatHeKnows() {
        Numbers all = WhatHeHas();
        BuffComputationSystem& effects = *Systems().BuffComputation();
        const auto scaled = [](const EffectValue& value) { return std::llround(value.GetSumValue_Double() * 1000); };
        for (const AttributeType type : EnumValues<AttributeType>())
            all["attribute " + EnumText(type)] = scaled(effects.SumAllEffect(type));
        for (const GameEffect effect : EnumValues<GameEffect>())
            all["effect " + EnumText(effect)] = scaled(effects.SumAllGameEffect(effect));
        for (const auto& [id, card] : Systems().IAP()->MonthCardDataProvider.DataMap)
            all["card " + id] = card->CheckCardDuring();
        all["discount points"] = GetActivity<PointDiscountSeason::PointDiscountSeasonActivity>()->Info.CurPoint.Value();
        all["adventure"] = static_cast<int64_t>(GetActivity<ToyAdventure::ActivityToyAdventure>()->TeamState.Value());
        all["camp's score"] = GetActivity<FourKings::FourKingActivity>()->Info.FourKingScore.Value();
        return all;
    }

    static void ExpectToKnow(const Numbers& numbers, const char* when) {
        for (const auto& [name, number] : WhatHeKnows()) {
            const auto found = numbers.find(name);
            EXPECT_EQ(found == numbers.end() ? 0 : found->second, number) << name << ' ' << when;
        }
    }

    struct Deed {
        const char *command, *body;
    };
    void DoWithoutALine(const std::vector<Deed>& deeds) {
        Server->Drop("unknown");
        WaitUntil([&] { return !Server->IsOnline(Player()); });
        DevCommands commands(*Server);
        for (const auto& [command, body] : deeds)
            commands.Reply(Player(), {SFSKind::Message, command, SFSObject::FromJson(body)});
        WaitUntil([&] { return Server->IsOnline(Player()); });
        Run(6);
    }
};

TEST_F(LostLineTest, WhatWasDoneWithoutALineIsKnownOnceItIsBack) {
    Server->Activities = {57105, 57138, 57159, 57167, 57205, 57209, 57229, 57230, 57232};
    JoinAlliance();                                                   // for its adventure
    Player().Give({{EnumRewardType::R_PrerechargePoints, 100'000}});  // vouchers, for the packs
    Relogin();
    ActivityState(Player(), 57230)["points"] = 80;  // for the discount
    ActivityState(Player(), 57167)["score"] = 1000;
    const Numbers before = WhatHeKnows();
    DoWithoutALine({
        {"pay.action", R"({"exchangeId": "9100"})"},              // a month card
        {"pay.action", R"({"exchangeId": "winter_privilege"})"},  // these three have effects
        {"pay.action", R"({"exchangeId": "christmas_pass"})"},
        {"pay.action", R"({"exchangeId": "member_pack"})"},
        {"pay.action", R"({"exchangeId": "gold_pack_2"})"},  // enough for a free pack
        {"exchange.discount", R"({"n_p": 80, "e_id": "pack_war"})"},
        {"back.flow.login.reward", "{}"},
        {"four.kingdoms.buff.upgrade", R"({"e_id": "68"})"},
        {"king.blessing.lottery", "{}"},
        {"create.adventure.team", "{}"},
        {"achieve.reward", R"({"id": "710103"})"},
    });
    const Numbers known = WhatHeKnows();
    EXPECT_NE(known, before);
    DoWithoutALine({});
    ExpectToKnow(known, "after a second loss");
    Relogin();
    Run(4);
    ExpectToKnow(known, "after a full login");
}

TEST_F(LostLineTest, TheShortLoginAsksForAllThatTheFullOneDoes) {
    // These would light dots again that he has put out by looking, or the page asks for them.
    const std::set<std::string> onlyOnce{"act.change.buy.info", "open.monster.crusade.camp", "power.guide.reward.check",
                                         "get.shelter.info", "client.debug"};
    const auto asked = [&](const std::function<void()>& login) {
        Server->Received.clear();
        login();
        Run(10);
        std::set<std::string> names;
        for (const SFSFrame& frame : Server->Received) names.insert(frame.Name);
        return names;
    };
    AllEvents::Run(*Server);
    const std::set<std::string> full = asked([] { Relogin(); }), again = asked([&] { Server->Drop("unknown"); });
    for (const std::string& name : full) EXPECT_TRUE(again.contains(name) || onlyOnce.contains(name)) << name;
}

}  // namespace

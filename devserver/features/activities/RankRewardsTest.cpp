#include "devserver/ServerTest.h"
#include "devserver/features/alliance/AllianceHandlers.h"

namespace {

class RankRewardsTest : public ServerTest {
protected:
    int32_t Mails(const char* contents = "event_rank_mail") {
        return static_cast<int32_t>(std::ranges::count_if(Player().Kept["mails"], [=](const DevValue& mail) {
            return mail["contents"].Text().starts_with(contents);
        }));
    }
};

TEST_F(RankRewardsTest, WhatARankingShowsIsPaidWhenItsEventIsOver) {
    Server->Activities = {57015, 57101, 57246};
    Player().Raise("login");
    DevAlliances::Join(Player(), *DevAlliances::Find(*Server, "a1"));
    const DevValue fought{{"score", 1000},
                          {"damage", 1000},
                          {"points", 1000},
                          {"best", 1000},
                          {"balls", 1000},
                          {"cards", 1000},
                          {"packages", 1000},
                          {"deeds", {{"lost", 1000}}},
                          {"passed", DevValue::List({1})},
                          {"passes", {{"8", {{"time", 50}, {"star", 1}}}}},
                          {"records", DevValue::List({{{"use", 50}}, {{"use", 50}}, {{"use", 50}}})}};
    Player().Kept["robotBoss"]["damage"] = Player().Kept["strikeBack"]["points"] = int64_t{1000};
    for (const char* event : {"lord", "normal"}) Player().Kept["scores"][event]["total"] = int64_t{1000};
    Server->Kingdom(9008)["war"].Merge(
        {{"points", {{Player().GameUid, 1000}}}, {"rounds", {{"1", {{"1", 1000}, {"2", 500}}}}}});

    const std::set<int32_t> ofBoth{57015, 57043, 57101, 57110,
                                   57233, 57246, 58008};  // players, and alliances or kingdoms; or two rankings
    for (const int32_t id : {57015, 57043, 57051, 57101, 57110, 57116, 57117, 57129, 57140, 57165, 57181, 57188,
                             57200, 57213, 57215, 57233, 57241, 57246, 57250, 58008, 58009, 59174, 59178}) {
        Player().Kept["activities"][std::to_string(id)].Merge(fought);
        const int32_t before = Mails();
        Player().Raise("activity.over", {{"id", id}});
        EXPECT_EQ(Mails() - before, ofBoth.contains(id) ? 2 : 1) << id;
    }
}

TEST_F(RankRewardsTest, SoIsWhatHeHasEarnedAndNotTaken) {
    constexpr int32_t guess = 57213;
    Server->Activities = {guess};
    Player().Raise("login");
    const DevValue task = *Player().Kept["activities"][std::to_string(guess)]["tasks"].begin();
    Player().Raise("deed", {{"kind", task["of"]}, {"count", task["goal"]}});
    Player().Raise("activity.over", {{"id", guess}});
    EXPECT_EQ(Mails("event_left_mail"), 1);
}

}  // namespace

/*
 * Checks that the history which the server makes up for its players fits what they own. The first
 * test compares counted deeds, battle records, mails and finished quests with armies, heroes and
 * research, for three kinds of server. The second recounts power and compares it with what others
 * are told.
 */
#include "devserver/ServerTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/player/PlayerHandlers.h"

namespace {

using PastTest = ServerTest;

int64_t Sum(const DevValue& list, const char* key) {
    int64_t sum = 0;
    for (const DevValue& each : list) sum += each[key].Long();
    return sum;
}

TEST_F(PastTest, WhatAPlayerIsSaidToHaveDoneAgreesWithWhatHeHas) {
    for (const std::string kind : {"new", "settled", "veteran"}) {
        SCOPED_TRACE(kind);
        const auto server = Make<DevServer>(kind);
        DevPlayer& player = server->Player();
        player.Raise("login");
        const DevValue kept = player.Kept, quests = kept["quests"], deeds = quests["deeds"];
        const DevValue& record = player["playerInfo"];

        constexpr int64_t atHisBeginning = 300;  // soldiers of a new player
        // Whoever is in the army, wounded or dead must once have been trained or there from the
        // start: 500 trained allow for 800 at most. More may have been trained than are left.
        EXPECT_GE(deeds["train"].Long() + atHisBeginning,
                  Sum(player["army"], "free") + Sum(player["hospital"], "dead") + record["armyDead"].Long());
        EXPECT_GE(deeds["recruit"].Long(), player["herolist"].Size());
        int64_t researched = 0;
        for (const std::string& id : kept["science"].Keys()) researched += kept["science"][id].Long();
        EXPECT_EQ(deeds["research"].Long(), researched);

        const int64_t battles = record["battleWin"].Long() + record["battleLose"].Long();
        EXPECT_EQ(record["battleWin"].Long(), record["attackWin"].Long() + record["defenseWin"].Long());
        EXPECT_GE(record["battleLose"].Long(), record["attackLose"].Long());
        int32_t reports = 0;
        for (const DevValue& mail : kept["mails"]) {
            reports += mail["full"].Has("fight");
            EXPECT_GE(mail["createTime"].Long(), player["user"]["registerTime"].Long()) << mail["title"].Text();
        }
        // Reports of fights and recorded battles must come together: neither may exist without the
        // other.
        EXPECT_EQ(reports > 0, battles > 0);

        // A main quest that he has taken must be met by his deeds. Those of the alliance are left
        // out.
        for (const DevValue& rule : player.Kingdom()["quests"]["main"])
            if (quests["taken"].Contains(rule["id"]) && rule["of"].Text() != "alliance")
                EXPECT_GE(DevTasks::Measure(player, rule, deeds), rule["goal"].Long()) << rule["id"].Text();
    }
}

TEST_F(PastTest, PowerIsCountedFromWhatAPlayerHas) {
    std::vector<std::pair<int64_t, int64_t>> neighbours;
    for (DevPlayer* lord : Server->Players()) {
        const int64_t told = PublicInfo(*lord)["power"].Long();
        lord->Raise("login");  // counts all parts
        EXPECT_EQ(told, TotalPower(*lord)) << (*lord)["user"]["name"].Text();
        EXPECT_GT(told, (*lord)["playerInfo"]["armyPower"].Long());
        if (lord->IsNeighbour()) neighbours.emplace_back(told, StrengthOf(*lord));
    }
    // Sorted by power, the neighbours must also stand in order of their strength.
    std::ranges::sort(neighbours);
    EXPECT_TRUE(std::ranges::is_sorted(neighbours, {}, &std::pair<int64_t, int64_t>::second));
}

}  // namespace

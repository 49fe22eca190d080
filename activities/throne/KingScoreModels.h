#pragma once
// What the server tells of the groups of servers that compete for the throne.

#include "ui/items/ItemPresenterInfo.h"

namespace Throne {

struct GrModel {
    int32_t R = 0;  // the server's place in its group, from 0
    int64_t S = 0;  // its score
    int32_t Sid = 0;
};
struct KingScoreRankModel : Counted {
    int32_t R = 0;   // the group's place; 0: none
    int64_t S = 0;   // its score
    int32_t Id = 0;  // from 0
    std::vector<GrModel> Grs;
    ItemPresenterInfoList Rewards;
    bool IsOpen = false;
};
struct ActivityKingScoreAllGroupModel : Counted {
    std::vector<Ref<KingScoreRankModel>> As;
    int64_t Mr = 0, Ms = 0;  // place and score of the player's own group
    int32_t Mg = 0;          // its id
};

}  // namespace Throne

#pragma once
// "New Year's Wishes": in the first phase, players look for boxes on the map and summon beasts, which earns points. In
// the second, the leaders of the best alliances place mines.

#include "activities/framework/GameActivity.h"
#include "activities/framework/RankRewardModels.h"
#include "config/types/ItemIds.h"
#include "config/types/ResourceType.h"
#include "engine/reactive/ReactiveCollection.h"
#include "engine/reactive/Subject.h"

namespace NewYearWish {

class NewYearWishModel : public DefaultActivityInfo {
public:
    int32_t DemandTime = 0;                     // world seconds: end of the first phase
    int32_t AttackTime = 0, MaxAttackTime = 0;  // attacks on beasts today, and their limit (0: none are allowed)

    bool HasAttackTime() const { return AttackTime < MaxAttackTime; }
    void ParseFrom(const SFSObject& data) override;
};

// A chest with rewards, which he gets for a score. Boxes are what he finds on the map.
struct NewYearWishMainViewItemModels {
    int32_t Id = 0, NeedScore = 0;
    ItemPresenterInfoList Rwd;
    bool Received = false;
};

struct NewYearWishMainViewModel {
    // The item that summons a beast. The relocator only stands in until the first reply has named it.
    int32_t MonsterToolId = ItemIds::RandomRelocator;
    ItemPresenterInfoList BoxRwds;  // possible contents of a box on the map
    int32_t Score = 0;
    std::vector<NewYearWishMainViewItemModels> Items;
    int32_t RwdAllianceCount = 0;                                      // how many of the best alliances may place mines
    int32_t PutMaxCount = 0;                                           // mines that an alliance may place
    int32_t PutLeftCount = 0;                                          // mines that his alliance may still place
    std::vector<std::pair<EnumWorldResourceType, int64_t>> Resources;  // what a mine holds, and how much

    void ParseFrom(const SFSObject& data);
    // The filling of the bar with the chests. Each stands in the middle of its part; whoever has reached the last one
    // sees a full bar.
    float Progress() const;
};

struct NewYearWishRankModel {
    int32_t AlRank = 0;
    RefList<AlRankRewardModel> AlRankRewards;  // the alliances that hold the ranks, from the first on
    ReactiveCollection<Ref<AllianceRankRewardModel>> FinalAlRewards;
    Ref<AllianceRankRewardModel> SelfSAllianceModel;

    void ParseFrom(const SFSObject& data);
};

class NewYearWishActivity : public GameActivity<NewYearWishModel> {
public:
    using GameActivity::GameActivity;

    NewYearWishMainViewModel ViewModel;
    NewYearWishRankModel RankModel;
    Subject<> ViewModelRefreshSubject, RankChanged;
    bool mRedPoint1 = false, mRedPoint3 = false;  // red dots: of the first tab, the wishes, and the third, the mines

    bool IsDemandTime() const;                               // the first phase is over, despite the name
    void GetMainViewData();                                  // requests ViewModel
    void GetBoxItemRwdData(int32_t id);                      // claims a chest
    void GetRanks();                                         // requests RankModel
    void FindBox();                                          // goes to the nearest box on the map
    void OnPlaced();                                         // his alliance has placed a mine
    static bool HasMonsterTool();                            // he has the item that summons beasts
    static std::string FestiveText(const std::string& key);  // the festival's version of the text, if the event has one

    std::string GetTipStr() override;
    bool HearsBulbPush() const override { return false; }  // RefreshRedPoints sets the dot
    void OnRenewInfoData(const SFSObject& element, const SFSObject&) override {
        element.Take("a_m_t", Info.AttackTime);
    }
    void OnAddPushCommandHandler() override;
    void OnNewDay() override;

private:
    void RefreshRedPoints();
};

// ---- for items and rallies ----
bool HasAttackTime();
bool HasUsedUpAttacks();  // false if the event doesn't run
void ShowPlaceHolder();   // marks the place on the map where the beast is summoned

}  // namespace NewYearWish

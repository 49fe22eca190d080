#pragma once
// "New Year's Wishes": the wishes of the new year. Until the rewards, players look for boxes on the map and call
// beasts, which bring a score; then the best alliances' leaders place mines there.

#include "activities/framework/GameActivity.h"
#include "activities/framework/RankRewardModels.h"
#include "config/types/ResourceType.h"
#include "engine/reactive/ReactiveCollection.h"
#include "engine/reactive/Subject.h"

namespace NewYearWish {

class NewYearWishModel : public DefaultActivityInfo {
public:
    int32_t DemandTime = 0;                     // world seconds: the rewards begin
    int32_t AttackTime = 0, MaxAttackTime = 0;  // on beasts, today: done, and at most

    bool HasAttackTime() const { return AttackTime < MaxAttackTime; }
    void ParseFrom(const SFSObject& data) override;
};

// A box of the score.
struct NewYearWishMainViewItemModels {
    int32_t Id = 0, NeedScore = 0;
    ItemPresenterInfoList Rwd;
    bool Received = false;
};

struct NewYearWishMainViewModel {
    int32_t MonsterToolId = 200001;  // the item that calls a beast
    ItemPresenterInfoList BoxRwds;   // of a box on the map
    int32_t Score = 0;
    std::vector<NewYearWishMainViewItemModels> Items;
    int32_t RwdAllianceCount = 0;
    int32_t PutMaxCount = 0, PutLeftCount = 0;                         // mines that his alliance may place
    std::vector<std::pair<EnumWorldResourceType, int64_t>> Resources;  // of them: what, and how much each holds

    void ParseFrom(const SFSObject& data);
    // How full the bar is on which the boxes stand: box k at the middle of its part, and full with the last one.
    float Progress() const;
};

struct NewYearWishRankModel {
    int32_t AlRank = 0;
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
    bool mRedPoint1 = false, mRedPoint3 = false;  // of the wishes, and of the mines

    bool IsDemandTime() const;
    void GetMainViewData();
    void GetBoxItemRwdData(int32_t id);
    void GetRanks();
    void FindBox();                                          // the nearest one on the map
    void OnPlaced();                                         // one of his alliance's mines
    static bool HasMonsterTool();                            // in his bag
    static std::string FestiveText(const std::string& key);  // the festival's, if the event has one

    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;

private:
    void RefreshRedPoints();

    int32_t mTomorrow = 0;  // a new day brings new attacks
};

// ---- for items and rallies ----
bool HasAttackTime();
bool HasUsedUpAttacks();  // never without the event
void ShowPlaceHolder();   // of a beast, on the map

}  // namespace NewYearWish

#pragma once
// The entries of the main screen and its More window (bag, mail, alliance, queues), each made with its window. The main
// screen registers the class of each kind with the creater. Vip, WorldBottom, BuffEntrance, AllianceHelp and RightTop
// have no class: they are only names.

#include "engine/core/Enum.h"
#include "ui/core/UIObject.h"

// PVPattlefiled is the alliances' battle, Reflux for players who have come back. ResPedLarEnter
// asks whether somebody is playing.
enum class EnumUIMainFragment : int32_t {
    None = 0,
    HomeClickHandling = 0,
    Power,
    Vip,
    BuildQueue,
    MarchQueue,
    WorldNavigator,
    WorldHomeIndicator,
    WorldBottom,
    QuestChapter,
    BuffEntrance,
    AllianceWeaponPlace,
    AllianceHelp,
    Ranking,
    TimeRwd,
    ThroneTreasure,
    ChatMini,
    QuestUnlockItem,
    TrainGiftEntrance,
    CertificationEnter,
    PVPattlefiled,
    BigSmash,
    SinglePVP,
    Reflux,
    RightTop,
    Assistant,
    RewardAd,
    ResPedLarEnter,
    BattleLeague,
    ForumEnter,
    ToySoldierHq,
    NationWar,
    Hero,
    Bag,
    Task,
    Email,
    Alliance,
    WorldEnter,
    HomeEnter,
    TDEnter,
    More,
    Help,
    King,
    WatchTower,
    MonsterFind,
    Burning,
    CustomerService,
    Setting,
    Mission,
    ActiveSkill
};

class UIMainItemCreater {
public:
    // The first class of a kind counts.
    template <class T>
    void RegisterItemType(EnumUIMainFragment kind) {
        if (!mRegisteredTypes.Find(kind)) mRegisteredTypes.Set(kind, []() -> Ref<UIItem> { return Make<T>(); });
    }
    // Not initialized yet; none for a kind without a class.
    Ref<UIItem> Create(EnumUIMainFragment kind) const {
        auto* make = mRegisteredTypes.Find(kind);
        return make ? (*make)() : nullptr;
    }

private:
    OrderedMap<EnumUIMainFragment, Ref<UIItem> (*)()> mRegisteredTypes;
};

// One place of a main-screen view. Only tests use it: the main screen keeps its pieces in a list of its own (UIMainTD).
struct UIMainItemModel {
    EnumUIMainFragment Type = EnumUIMainFragment::None;
    UIContainer* BaseView = nullptr;  // holds this
    Ref<Node> Parent;
    Ref<UIItem> Item;
    Callback<> ExtraAction;  // at each refresh while the item is visible
    bool HasCreate = false;

    void Create() {
        if (!BaseView || !Item || !Parent || HasCreate) return;
        BaseView->AddSubItemInstanceToNode(Item, Parent);
        HasCreate = true;
    }
};

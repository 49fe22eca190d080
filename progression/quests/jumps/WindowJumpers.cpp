// Jumps that end in a window of another feature. Without that feature nothing opens.

#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "activities/stores/businessmen/Businessmen.h"
#include "activities/stores/packagediscount/PackageDiscountView.h"
#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "app/specs/ChannelAlertSpec.h"
#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/logic/BuildingLogicCtrl.h"
#include "city/items/ItemSystem.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/ScienceController.h"
#include "city/research/ScienceSystem.h"
#include "city/troops/TroopsSystem.h"
#include "city/troops/weapons/TroopsWeaponView.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "heroes/views/screens/HeroViewContainerView.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "player/friends/FriendController.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profile/ChangePlayerName.h"
#include "player/ranks/Questionnaire.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "progression/quests/jumps/QuestSubjects.h"
#include "progression/tutorial/QuestJumperController.h"
#include "progression/vip/VipSystem.h"
#include "social/chat/ChatSystem.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

// Makes an action for OnGoto out of a system's getter and what to do with that system. The getter
// runs when the action does, not when the jumper is built, so a jumper can be made before its
// system exists. The action keeps copies of both arguments, and show runs only with a system that
// was found.
template <class System, class Show>
Callback<> WithSystem(Ptr<System> (KelSystemManager::*getter)() const, Show show) {
    return [=] {
        if (Ptr<System> system = (Systems().*getter)()) show(*system);
    };
}

// Works in every scene, and doesn't become the running jumper.
QuestJumper AtOnce(Callback<> open) { return {.OnGoto = std::move(open), .IsFollowed = false}; }

// Null when no building of this type stands. Callers use that to tell the player what he has to
// build.
Ptr<BuildingLogic> LogicOfHighest(EnumBuildingType type) {
    const auto model = City().getMaxLvBuildByType(type);
    return model ? Systems().Building()->LogicCtrl().GetBuildingLogicByModel(*model) : nullptr;
}

// The view works on one building, the highest of the type. Without one, he gets only the message.
void ShowStrengthOf(EnumBuildingType type) {
    if (Ptr<BuildingLogic> barracks = LogicOfHighest(type))
        return Systems().Troops()->ShowSoldierStrengthView(barracks);
    ToastOf("newsolidermanual_no_building");
}

// Each barracks has one reform, known by its id.
EnumBuildingType BarracksOfStrength(const std::string& id) {
    using enum EnumBuildingType;
    // The ids are compared as text. "106500" gives BARRACK3, for example, and an id that isn't
    // listed falls to BARRACK1.
    if (id == "105500") return BARRACK2;
    if (id == "106500") return BARRACK3;
    return id == "107500" ? BARRACK4 : BARRACK1;
}

// Both ways to the planes share this and differ in the feature that must be unlocked. The check
// waits until the jump arrives, so an unlock gained after the jumper was made still counts.
Callback<> ShowPlanes(EnumUnlockType feature, EnumAirplaneShopTab tab = {}) {
    return WithSystem(&KelSystemManager::Airforce, [=](AirforceSystem& airforce) {
        if (CheckUnlocked(feature)) airforce.UIController.OpenAirplaneShowView(tab);
    });
}

}  // namespace

// ---- his own things ----

QuestJumper DailyTaskViewJumper() {
    // A constant, so that the lambda can read it without a capture. The same event has to be
    // reported and listened for, or the report wouldn't end this jumper.
    constexpr auto arrived = QuestJumperPlayerEvent::UIMain_DailyTask;
    const auto show = [] {
        // The window opens first, while the jumper still runs, because that is what makes it open
        // at the day's quests. A report before it would end the jumper too early.
        Systems().Quest()->ShowTaskEntranceView();
        QuestJumperController::Report(arrived);  // or the window would open at the day's quests from now on
    };
    return {.OnGoto = show, .ListeningEvent = arrived, .LeadsToDailyQuests = true};
}

QuestJumper ItemStoreBuyJumper() {
    return {SceneType::None, [] { Systems().Item()->ShowItemView(1); }};  // the store
}

QuestJumper UseBagItemJumper(int32_t itemId) {
    // UIMain_Item ends this jump. The one to the store names no event and so runs until the next
    // jumper starts.
    return {SceneType::None, [=] { Systems().Item()->ShowItemView(0, itemId); }, QuestJumperPlayerEvent::UIMain_Item};
}

QuestJumper UseVipPointJumper(EnumResItemType itemType) {
    return {SceneType::None,
            WithSystem(&KelSystemManager::Vip, [=](VipSystem& vip) { vip.ShowUseToolView(itemType); })};
}

QuestJumper IAPJumper(IAPShopTabEnum tab) {
    const auto show = [tab](IAPSystem& shop) {
        // There is no default case: a value that isn't listed opens nothing, though the jump still
        // takes him home.
        switch (tab) {
            case IAPShopTabEnum::GoldRecharge: return shop.ShowIAPShopViewOfGoldRecharge();
            case IAPShopTabEnum::RecommendGift: return shop.ShowIAPShopViewOfRecommendGift();
            case IAPShopTabEnum::IAPGroup: return shop.ShowIAPShopViewOfGroup(EnumIapGroup::All);
            case IAPShopTabEnum::Tab4: return shop.ShowIAPShopViewOfTab4(IAPShopTab4Enum::OptionalStore);
            case IAPShopTabEnum::LimitIAP: return;  // no task leads to the limited packs
        }
    };
    return {SceneType::Home, WithSystem(&KelSystemManager::IAP, show)};
}

QuestJumper ChangeNameJumper() {
    return {SceneType::None, [] { ChangePlayerName::Open(); }};
}

QuestJumper IndividuationJumper(int32_t category) {
    return AtOnce([=] { Systems().Player()->ShowIndividuationView(category); });
}

QuestJumper ProfessionJumper(ProfessionTab tab) {
    return AtOnce([=] {
        // This check comes before the view is opened, so a player who lacks the level gets only
        // the message about it.
        if (!PlayerAgents().CanShowPlayerAgentEntrance()) return PlayerAgents().TellUnlockLevel();
        // The tab's number is its index in the view, so the order of ProfessionTab has to match
        // the view's tabs: Gem, for example, selects index 2.
        HeroViewContainerView::Open()->SelectTabByIndex(static_cast<int32_t>(tab));
        // Having no agent doesn't keep the view closed. The hint comes once it is open, where he
        // can choose one.
        if (!PlayerAgents().HasSelectedAgent()) ToastOf("agent_choose_first");
    });
}

// ---- research and troops ----

QuestJumper ScienceViewJumper() {
    const auto show = [](ScienceSystem& science) {
        // The main view is opened for a particular institute, so one has to stand. Otherwise he is
        // told to build it.
        if (Ptr<BuildingLogic> lab = LogicOfHighest(EnumBuildingType::SCIENCE))
            return science.Controller().ShowScienceMainView(lab, /*classId=*/-1);
        ToastOf(Lang::BuildAnInstitute);
    };
    return {SceneType::Home, WithSystem(&KelSystemManager::Science, show)};
}

QuestJumper ScienceListJumper(int32_t scienceId) {
    const auto show = [=](ScienceSystem& science) {
        if (!science.Controller().CheckCanOpenScienceView()) return;
        const auto cell = science.CommonDataProvider().GetScienceClassCellDataByScienceID(scienceId);
        // The list opens when the science has no cell or when its class passes the check of what
        // must come before. The test for a missing cell has to stay first, since the check reads
        // the cell.
        if (!cell || science.Controller().CheckPreScience(*cell))
            return science.ShowContainsTargetScienceListView(scienceId);
        // A locked class has no list yet: he sees where it is.
        science.Controller().ShowScienceMainView(LogicOfHighest(EnumBuildingType::SCIENCE), cell->CellClassID);
    };
    return {SceneType::Home, WithSystem(&KelSystemManager::Science, show)};
}

QuestJumper SoldierStrengthJumper(const std::string& strengthId) {
    const auto show = [=] {
        // This lock ends the jump, while the next one only adds a message and lets the view
        // follow. With "106500" and the second lock closed, he reads that reform's name and then
        // goes on to BARRACK3.
        if (!CheckUnlocked(EnumUnlockType::ZHIHUI)) return;
        if (!Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::PQJJ))
            ToastOf("t2taskevent_task_21", QuestSubjects::Strength(strengthId));  // "{0} isn't unlocked yet."
        ShowStrengthOf(BarracksOfStrength(strengthId));
    };
    return {SceneType::Home, show};
}

// To where soldiers are strengthened with Army Crystals.
QuestJumper SprayJumper() {
    return {SceneType::Home, [] { ShowStrengthOf(EnumBuildingType::BARRACK1); }};
}

// No building's menu offers the weapons: tasks lead to them.
QuestJumper TroopWeaponJumper() {
    const auto show = [] {
        // The institute is asked for before the level, so a player who lacks both is told to
        // build.
        if (!LogicOfHighest(EnumBuildingType::SCIENCE)) return ToastOf(Lang::BuildAnInstitute);
        const int32_t needed = Tuning().Switch.ClientSwitches.TroopsWeaponSwitch;
        // The needed level itself is enough: if the setting were 20, level 20 would open the view
        // and level 19 would get the message.
        if (BaseLevel() >= needed) return TroopsWeaponView::Open();
        ToastOf("locked");
    };
    return {SceneType::Home, show};
}

// ---- heroes and planes ----

QuestJumper HeroRecruitViewJumper() {
    return {SceneType::None,
            WithSystem(&KelSystemManager::Hero, [](HeroSystem& heroes) { heroes.ShowHeroRecruitView(); })};
}

// Opens from any scene and leaves the running jumper in place. The office is looked up on arrival,
// so its state is that of the moment and not of when the jumper was made.
QuestJumper OfficeDetailJumper(int32_t officeType) {
    return AtOnce(WithSystem(&KelSystemManager::Hero, [=](HeroSystem& heroes) {
        if (!CheckUnlocked(EnumUnlockType::ZHIHUI)) return;
        if (officeType == 0) return heroes.ShowOfficeView();
        const Ref<HeroOfficer> office = heroes.OfficerEffectProvider.GetOfficer(static_cast<EnumOfficer>(officeType));
        // A number that belongs to no office ends here without a message.
        if (!office) return;
        // An office can exist and still not be among those displayed. Then he gets its name and
        // the level that opens it instead of the details: with an Unlock_Level of 15, the message
        // receives 15.
        if (std::ranges::count(heroes.OfficerEffectProvider.GetDisplayHeroOfficers(), office))
            return heroes.ShowOfficeDetailView(*office);
        ToastOf("t2taskevent_task_22", office->Name(), office->Config->Unlock_Level);  // "The office of {0} opens..."
    }));
}

QuestJumper AirplaneViewJumper(EnumAirplaneShopTab tab) { return AtOnce(ShowPlanes(EnumUnlockType::FJSD, tab)); }
// Unlike the jump to the planes above, this one goes home first, becomes the running jumper and
// depends on another unlock. It leaves the tab at its default.
QuestJumper SkyPointJumper() { return {SceneType::Home, ShowPlanes(EnumUnlockType::KJZSD)}; }

QuestJumper AirforceEquipmentSalesJumper() {
    const auto show = [](AirforceSystem& airforce) {
        // The return to the main screen has to come before the view is opened. Afterwards it would
        // lead him away from the market again.
        UIManager::BackToUIMain();
        airforce.UIController.ShowAirforceEquipmentSalesView(EnumEquipmentSalesTab::enBlackMarket);
    };
    return {SceneType::Home, WithSystem(&KelSystemManager::Airforce, show)};
}

// ---- other players ----

QuestJumper ChatJumper(Chat::EnumChatTab tab) {
    const auto show = [tab](ChatSystem& chat) {
        // When this check holds, the jump ends without a window or a message. The jumps to friends
        // and to their store do the same.
        if (!ChannelAlertSpec::IsKEL_CN_LEGAL_GUEST_CANTDO()) chat.ShowChatView(tab);
    };
    return {SceneType::None, WithSystem(&KelSystemManager::Chat, show)};
}

// The event only tells the hand where to point. It isn't the one the jumper listens for, so this
// jumper runs until the next one starts.
QuestJumper FriendJumper(QuestJumperPlayerEvent pointAt) {
    const auto show = [=] {
        if (ChannelAlertSpec::IsKEL_CN_LEGAL_GUEST_CANTDO()) return;
        FriendController& friends = Systems().Player()->FriendCtrl;
        if (!friends.mProvider.mEnabled) return ToastOf(102192);  // "This isn't available yet."
        // The window opens before the hand is added, since the hand is meant for what is in it.
        friends.OpenFirendMainView();
        friends.AddGuideHand(pointAt);
    };
    return {SceneType::Home, show};
}

QuestJumper FriendStoreJumper() {
    const auto show = [] {
        if (!ChannelAlertSpec::IsKEL_CN_LEGAL_GUEST_CANTDO()) Systems().Player()->FriendCtrl.OpenFriendMarketView();
    };
    return {SceneType::Home, show};
}

// ---- events ----

QuestJumper QuestionnaireJumper() {
    return AtOnce([] {
        // As with the black market, the main screen comes first and the view after it.
        UIManager::BackToUIMain();
        ShowQuestionnaireView();
    });
}

QuestJumper RobotViewJumper() {
    // Not followed, so a jumper that is already running goes on behind this view.
    return AtOnce([] { CrazyRobot::ShowView(); });
}

// These two need no system and no condition here, so the functions that open the views serve
// directly as the action on arrival.
QuestJumper BusinessmenJumper() { return {SceneType::None, &Businessmen::ShowView}; }
QuestJumper PackageDiscountJumper() { return {SceneType::None, &PackageDiscounts::PackageDiscountView::Open}; }

/*
 * Shows what a new level of the lord brings and claims it. When the window is set up, it reads the
 * player's level-up model for the power, talent points and rewards, looks up the medal for the
 * level, and may start a lesson. Both buttons go through Claim, which closes the window and sends
 * the command; one of them then opens the talents.
 */
#include "player/views/LordUpgradeAniView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/LordTables.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/controllers/PlayerLevelUpCtrl.h"
#include "player/models/LordInfo.h"
#include "player/profession/talents/LordTalentEffectProvider.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace {

// "200201;200301" and "2;2".
ItemPresenterInfoList RewardsOf(const PlayerLevelUpgradeModel& model) {
    // Ids and counts belong together by position: the example above gives two of each item.
    const auto ids = ParseNumbers(model.LevelItem, ';'), counts = ParseNumbers(model.LevelNum, ';');
    ItemPresenterInfoList rewards;
    // The shorter list decides, so "200201;200301" with "2" gives only the first item. A reward
    // that the factory can't make is left out.
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
        if (const auto reward = RewardItemFactory::CreateRewardItem(ids[i], counts[i])) rewards.push_back(reward);
    return rewards;
}

// The number of the last medal of talents that is open at the level, in the order of the table.
int32_t MedalOfLevel(int32_t level) {
    // Stays 1 if no row is open yet.
    int32_t medal = 1;
    // The loop doesn't stop at a match, so the table's order decides, not the highest Unlock_Lv.
    // The medal's number is the last two digits of the id: 1203 would give 3.
    for (const Lord_Talent_MedalConfigLine& row : Lord_Talent_MedalConfig::DataList())
        if (row.Unlock_Lv <= level) medal = row.Id % 100;
    return medal;
}

}  // namespace

void LordUpgradeAniView::Open() { OpenAlert<LordUpgradeAniView>(); }

void LordUpgradeAniView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("mMedal", mMedal)("mPower", mPower);
    node("mTalentPoints", mTalentPoints)("mRewards", mRewards);
    node("Bottom/mBtnClaim", &LordUpgradeAniView::Claim);
    // Claiming comes first, so that who goes to the talents doesn't leave his reward behind.
    node("Bottom/_mBtnGoto", mGoButton, [this] {
        Claim();
        Systems().Player()->ShowLordTalentMainView();
    });
}

void LordUpgradeAniView::OnInitializeComponent() {
    const PlayerSystem& player = *Systems().Player();
    const PlayerLevelUpgradeModel& model = player.LevelUpCtrl.UpgradeModel;
    // He may have risen by several levels. Each has a window of its own, and this is for the next one to claim.
    const int32_t level = player.LordInfo.LevelUp + 1;
    mTitle->SetText(Lang::GetString("lord_level_up_title", level));
    // The medal's number goes into the sprite's name: medal 3 needs img_lord_talent_medal_s_3.
    mMedal->SetSprite(SpriteCollectionManager::GetSprite(Format("img_lord_talent_medal_s_{0}", MedalOfLevel(level))));
    mPower->SetText(Lang::GetString("lord_level_up_power", AsTyped(model.Name), model.Power));
    // Points of one kind are enough to show the text, which then lists the other kind with its 0.
    mTalentPoints->SetActive(model.SilverValue + model.GoldValue > 0);
    // "Command Talent Points", "Expedition Talent Points"
    mTalentPoints->SetText(Lang::Labelled(Lang::GetString(164209), model.SilverValue) + "\n" +
                           Lang::Labelled(Lang::GetString(164210), model.GoldValue));
    mRewards->SetRewards(RewardsOf(model), /*side=*/100, /*maxCount=*/4);
    // Without the expedition tree there is nothing to go to, so only the claim button stays.
    const bool hasTalents = LordTalents().GetTalentTree(EnumLordTalentType::LordTalent_Expedition) != nullptr;
    mGoButton->SetActive(hasTalents);
    // Takes the level shown, not the one claimed before: with LevelUp at 4 the window is for 5,
    // and the second lesson can start.
    StartLessonOf(level);
}

void LordUpgradeAniView::Claim() {
    // The window closes at once and doesn't wait for an answer to the command.
    CloseAlert();
    Systems().Player()->LevelUpCtrl.SendRewardCommand();
}

// Two lessons begin here, once for each player.
void LordUpgradeAniView::StartLessonOf(int32_t level) {
    constexpr struct {
        int32_t level;
        const char* key;
        Section_Index_Enum section;
    } lessons[] = {{2, "GuideKey_SmallLordTalent", Section_Index_Enum::Section_Lord_Talent_Small},
                   {5, "GuideKey_BigLordTalent", Section_Index_Enum::Section_Lord_Talent_Big}};
    // The switch for finer stamina turns them on, too.
    if (!Tuning().Switch.ItemSwitch.GiftMonsterChange) return;
    // While the switch is off this isn't reached, so no lesson is marked as seen.
    for (const auto& lesson : lessons) {
        // Only the exact level starts a lesson: a window for level 3 doesn't make up for the one
        // of level 2.
        if (lesson.level != level || UserDefaultSecured::GetBoolForKeyWithUserId(lesson.key)) continue;
        // Marked under the player's id before the start, so another window for the same level
        // doesn't begin the lesson again.
        UserDefaultSecured::SetBoolForKeyWithUserId(lesson.key, true);
        Systems().Guide()->GuideExecutive.StartSpecificSection(lesson.section);
    }
}

/*
 * Draws the panel of flags with one row per flag that the building can reach, and the two dialogs
 * that a row opens: one describes the flag, the other asks before horns are spent. They read the
 * flags from the handler's FlagModel by index in its list and keep that index, not a copy. Raising
 * goes from a row's button through the confirmation to ProcessActiveBattleFlag. The time left
 * comes back through UpdateActiveCountDown, which finds rows only after ShowBattleFlagInfo has
 * created them.
 */
#include "city/operations/flag/BattleFlagViews.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/control/BuildController.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/operations/PanelSources.h"
#include "config/types/SkillClassType.h"
#include "engine/math/Round.h"
#include "engine/time/Timer.h"
#include "heroes/core/skills/HeroSkillSpec.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/effects/ImageExtension.h"

namespace {

BuildOperationBattleFlagHandler& Flags() { return Systems().BuildOperation()->BattleFlagHandler; }
// The index is a position in the list, not the Flag field. An index outside the list throws, and
// the reference holds only until the list is generated again.
const BattleFlagData& FlagAt(int32_t index) { return Flags().FlagModel.BattleFlagList.at(index); }
std::string HornsOwned(int64_t count) { return Lang::GetString(Lang::Have, count); }

class BattleFlagInfoDialog : public UIAlertBody {
public:
    // Fills the dialog once. For a flag that isn't raised nothing changes afterwards, so the early
    // return leaves out both the timer and the line about the hero's bonus.
    void ShowFlagInfo(int32_t index, bool isUnlocked) {
        mFlag = index;
        const BattleFlagData& flag = FlagAt(index);
        mName->SetText(Lang::GetString(isUnlocked ? flag.Name : flag.NameMax));
        mDescription->SetText(Description(flag));
        mPicture->SetSprite(SpriteCollectionManager::GetSprite(flag.IconRes));
        ShowTimeLeft();
        if (Flags().FlagModel.ActiveFlag != index) return;
        // The timer belongs to the dialog's disposables, so it stops with the dialog.
        Timer::Every(1, {this, &BattleFlagInfoDialog::ShowTimeLeft}).AddTo(Disposables());
        // The fraction is rounded to whole percent before it is tested: 0.15 gives 15 and the line
        // is written, while 0.004 gives 0 and the line is left alone.
        if (const int32_t percent = Round32(BattleFlagModel::CaculateHeroGuradEffect() * 100))
            mEffect->SetText(Lang::GetString(162853,  // "{0}: +{1}"
                                             HeroSkillSpec::GetSkillName(SkillAddType::Type_ImproveFlagEffect),
                                             Format("{0}%", percent)));
    }

private:
    void OnBind(Binder& node) override {
        node("Frame/Title/mLblName", mName);
        node("Frame/Content/mSprFlag", mPicture);
        node("Frame/Content/mLblDesc", mDescription);
        node("Frame/Content/mLblBuffTips", mEffect);
        node("Frame/Content/Time/mLblTime", mTimeLeft);
    }

    // With a bonus the value is shown as 10%(+2%).
    static std::string Description(const BattleFlagData& flag) {
        std::string text = Lang::GetString(flag.Description), value = std::to_string(flag.EffectValue);
        if (flag.EffectValue != flag.OriEffectValue) {
            // The value now brings its own percent signs, so those of the text must go or they
            // would appear twice. With 10 before and 12 after bonuses the value becomes 10%(+2%).
            std::erase(text, '%');
            value = Format("{0}%(+{1}%)", flag.OriEffectValue, flag.EffectValue - flag.OriEffectValue);
        }
        // Whole minutes, rounded down: 7200 seconds are shown as 120.
        return Format(text, value, flag.MaxEffectTime / 60);
    }

    // Counts down for the raised flag and otherwise shows how long the flag would last. When the
    // end has passed while the dialog is open, remaining falls below 0 and the full duration
    // appears again.
    void ShowTimeLeft() {
        const int32_t remaining = Flags().FlagModel.EffectEndTime - Panels::Now();
        const bool isRaised = Flags().FlagModel.ActiveFlag == mFlag && remaining >= 0;
        mTimeLeft->SetText(TimeHelper::GetFullTimeStringBySeconds(isRaised ? remaining : FlagAt(mFlag).MaxEffectTime));
    }

    Ref<Image> mPicture;
    Ref<StyledText> mName, mDescription, mEffect, mTimeLeft;
    int32_t mFlag = 0;
};

class BattleFlagActiveConfirmDlg : public UIAlertBody {
public:
    void ShowDlgInfo(int32_t flag) {
        mFlag = flag;
        // Read once when the dialog opens; unlike the panel's label, this one doesn't follow later
        // changes.
        mOwnedHorns->SetText(HornsOwned(Bag().GetItemCount(BuildController::HornItemId)));
        mConfirmButton->SetButtonLabelString(Lang::GetString("flag_raise"));
        mConfirmButton->SetIconItemId(BuildController::HornItemId);
        mConfirmButton->SetNumberText(std::to_string(FlagAt(flag).ActiveItemNum));
    }

private:
    void OnBind(Binder& node) override {
        node("Frame/Content/ItemNum", mOwnedHorns);
        node("Frame/Btns/IconNumBtn", mConfirmButton, [this] {
            Flags().ProcessActiveBattleFlag(mFlag);
            CloseAlert();
        });
    }

    Ref<StyledText> mOwnedHorns;
    Ref<IconNumberButton> mConfirmButton;
    int32_t mFlag = 0;
};

}  // namespace

class BattleFlagItem : public UIItem {
public:
    // Fills a row that is new from the template. The unlocked branch doesn't undo the gray of the
    // locked one, so a row mustn't be reused for another flag.
    void SetBattleFlagData(int32_t index, int32_t buildingLevel) {
        const BattleFlagData& flag = FlagAt(index);
        mIndex = index;
        mIsUnlocked = Flags().FlagModel.CheckFlagUnlock(index, buildingLevel);
        mTitle->SetText(Lang::GetString(flag.Name));
        // The sprites are numbered from 1, so index 0 takes battle_flag_1.
        mIcon->SetSprite(SpriteCollectionManager::GetSprite(Format("battle_flag_{0}", index + 1)));
        mRaiseButton->SetButtonLabelString(Lang::GetString("flag_raise"));
        mRaiseButton->SetInteractable(mIsUnlocked);
        if (mIsUnlocked) {
            mRaiseButton->SetIconItemId(BuildController::HornItemId);
            mRaiseButton->SetNumberText(std::to_string(flag.ActiveItemNum));
            return;
        }
        // A locked flag shows no price, so the button's icon and number are emptied.
        mRaiseButton->SetSpriteName("");
        mRaiseButton->SetNumberText("");
        mTitle->SetColorOverride(EnumTextStyleColorOverride::Gray);
        ImageExtension::SetGrayForUI(mIcon->GetNode(), true);
        mNote->SetText(Lang::GetString(Lang::Needed, BuildingUtils::GetBuildLevelDisplayText(flag.UnlockLevel)));
        mNote->SetColorOverride(EnumTextStyleColorOverride::Warning);
    }

    void UpdateActiveCountDown(const std::string& timeText, int32_t index) {
        // A locked row uses the note for the level it needs, so it is skipped. Writing an empty
        // text in the other rows removes the countdown of a flag that was raised before.
        if (mIsUnlocked) mNote->SetText(index == mIndex ? timeText : "");
    }

private:
    void OnBind(Binder& node) override {
        // The index and the lock are read at the tap, so binding may come before
        // SetBattleFlagData.
        node("mFlagFg", mIcon, [this] { OpenAlert<BattleFlagInfoDialog>()->ShowFlagInfo(mIndex, mIsUnlocked); });
        node("mLblFlagName", mTitle);
        node("mLblEffect", mNote);
        node("mBtnActive", mRaiseButton, [this] { OpenAlert<BattleFlagActiveConfirmDlg>()->ShowDlgInfo(mIndex); });
    }

    Ref<Image> mIcon;
    Ref<StyledText> mTitle, mNote;
    Ref<IconNumberButton> mRaiseButton;
    int32_t mIndex = 0;
    bool mIsUnlocked = false;
};

void BattleFlagView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("flag"));
}

void BattleFlagView::OnBind(Binder& node) {
    node("top_part/mLblHorn", mHorns);
    node("mScrollView/Viewport/Content/Flags", mFlags);
}

void BattleFlagView::ShowBattleFlagInfo(const BuildingModel& building) {
    if (const Ptr<ItemInfo> horns = Bag().EnsureGetItemById(BuildController::HornItemId))
        horns->Count.Subscribe({this, [this](int64_t count) { mHorns->SetText(HornsOwned(count)); }})
            .AddTo(Disposables());
    // The count serves as the end of the loop below, so flags within reach must come first in the
    // list. With unlock levels 1, 5 and 40 and a highest level of 30 it is 2, and rows 0 and 1
    // appear.
    const auto reachable = std::ranges::count_if(Flags().FlagModel.BattleFlagList, [&](const BattleFlagData& flag) {
        return flag.UnlockLevel <= building.MaxLevel;
    });
    // MaxLevel decides which flags are listed, the present Level which of them are unlocked.
    for (int32_t index = 0; index < reachable; ++index)
        mRows.emplace_back(AddSubitemToNode<BattleFlagItem>(mFlags))->SetBattleFlagData(index, building.Level);
}

void BattleFlagView::UpdateActiveCountDown(int32_t index, int32_t seconds) {
    // Calls come in every frame but the text changes once a second, so an unchanged pair ends here
    // before any text is built. An index that no row has, such as -1, clears the notes of all
    // unlocked rows.
    if (mShownCountDown == std::pair(index, seconds)) return;
    mShownCountDown = {index, seconds};
    const std::string text = Lang::GetString("challenge_attack_time", TimeHelper::GetFullTimeStringBySeconds(seconds));
    for (const Ref<BattleFlagItem>& item : mRows) item->UpdateActiveCountDown(text, index);
}

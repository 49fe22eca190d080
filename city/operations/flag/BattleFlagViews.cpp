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
const BattleFlagData& FlagAt(int32_t index) { return Flags().FlagModel.BattleFlagList.at(index); }
std::string HornsOwned(int64_t count) { return Lang::GetString(Lang::Have, count); }

class BattleFlagInfoDialog : public UIAlertBody {
public:
    void ShowFlagInfo(int32_t index, bool isUnlocked) {
        mFlag = index;
        const BattleFlagData& flag = FlagAt(index);
        mLblName->SetText(Lang::GetString(isUnlocked ? flag.Name : flag.NameMax));
        mLblDesc->SetText(Description(flag));
        mSprFlag->SetSprite(SpriteCollectionManager::GetSprite(flag.IconRes));
        UpdateFlagCountDown();
        if (Flags().FlagModel.ActiveFlag != index) return;
        Timer::Every(1, {this, &BattleFlagInfoDialog::UpdateFlagCountDown}).AddTo(Disposables());
        if (const int32_t percent = Round32(BattleFlagModel::CaculateHeroGuradEffect() * 100))
            mLblBuffTips->SetText(Lang::GetString(162853,  // "{0}: +{1}"
                                                  HeroSkillSpec::GetSkillName(SkillAddType::Type_ImproveFlagEffect),
                                                  Format("{0}%", percent)));
    }

private:
    void OnBind(Binder& node) override {
        node("Frame/Title/mLblName", mLblName);
        node("Frame/Content/mSprFlag", mSprFlag);
        node("Frame/Content/mLblDesc", mLblDesc);
        node("Frame/Content/mLblBuffTips", mLblBuffTips);
        node("Frame/Content/Time/mLblTime", mLblTime);
    }

    // With a bonus the value is shown as 10%(+2%).
    static std::string Description(const BattleFlagData& flag) {
        std::string text = Lang::GetString(flag.Description), value = std::to_string(flag.EffectValue);
        if (flag.EffectValue != flag.OriEffectValue) {
            std::erase(text, '%');
            value = Format("{0}%(+{1}%)", flag.OriEffectValue, flag.EffectValue - flag.OriEffectValue);
        }
        return Format(text, value, flag.MaxEffectTime / 60);
    }

    void UpdateFlagCountDown() {
        const int32_t remaining = Flags().FlagModel.EffectEndTime - Panels::Now();
        const bool isRaised = Flags().FlagModel.ActiveFlag == mFlag && remaining >= 0;
        mLblTime->SetText(TimeHelper::GetFullTimeStringBySeconds(isRaised ? remaining : FlagAt(mFlag).MaxEffectTime));
    }

    Ref<Image> mSprFlag;
    Ref<StyledText> mLblName, mLblDesc, mLblBuffTips, mLblTime;
    int32_t mFlag = 0;
};

class BattleFlagActiveConfirmDlg : public UIAlertBody {
public:
    void ShowDlgInfo(int32_t flag) {
        mFlag = flag;
        mItemNum->SetText(HornsOwned(Bag().GetItemCount(BuildController::HornItemId)));
        mConfirmBtn->SetButtonLabelString(Lang::GetString("flag_raise"));
        mConfirmBtn->SetIconItemId(BuildController::HornItemId);
        mConfirmBtn->SetNumberText(std::to_string(FlagAt(flag).ActiveItemNum));
    }

private:
    void OnBind(Binder& node) override {
        node("Frame/Content/ItemNum", mItemNum);
        node("Frame/Btns/IconNumBtn", mConfirmBtn, [this] {
            Flags().ProcessActiveBattleFlag(mFlag);
            CloseAlert();
        });
    }

    Ref<StyledText> mItemNum;
    Ref<IconNumberButton> mConfirmBtn;
    int32_t mFlag = 0;
};

}  // namespace

class BattleFlagItem : public UIItem {
public:
    void SetBattleFlagData(int32_t index, int32_t buildingLevel) {
        const BattleFlagData& flag = FlagAt(index);
        mIndex = index;
        mIsUnlocked = Flags().FlagModel.CheckFlagUnlock(index, buildingLevel);
        mFlagTitle->SetText(Lang::GetString(flag.Name));
        mFlagFg->SetSprite(SpriteCollectionManager::GetSprite(Format("battle_flag_{0}", index + 1)));
        mFlagBtn->SetButtonLabelString(Lang::GetString("flag_raise"));
        mFlagBtn->SetInteractable(mIsUnlocked);
        if (mIsUnlocked) {
            mFlagBtn->SetIconItemId(BuildController::HornItemId);
            mFlagBtn->SetNumberText(std::to_string(flag.ActiveItemNum));
            return;
        }
        mFlagBtn->SetSpriteName("");
        mFlagBtn->SetNumberText("");
        mFlagTitle->SetColorOverride(EnumTextStyleColorOverride::Gray);
        ImageExtension::SetGrayForUI(mFlagFg->GetNode(), true);
        mLblEffect->SetText(Lang::GetString(Lang::Needed, BuildingUtils::GetBuildLevelDisplayText(flag.UnlockLevel)));
        mLblEffect->SetColorOverride(EnumTextStyleColorOverride::Warning);
    }

    void UpdateActiveCountDown(const std::string& timeText, int32_t index) {
        if (mIsUnlocked) mLblEffect->SetText(index == mIndex ? timeText : "");
    }

private:
    void OnBind(Binder& node) override {
        node("mFlagFg", mFlagFg, [this] { OpenAlert<BattleFlagInfoDialog>()->ShowFlagInfo(mIndex, mIsUnlocked); });
        node("mLblFlagName", mFlagTitle);
        node("mLblEffect", mLblEffect);
        node("mBtnActive", mFlagBtn, [this] { OpenAlert<BattleFlagActiveConfirmDlg>()->ShowDlgInfo(mIndex); });
    }

    Ref<Image> mFlagFg;
    Ref<StyledText> mFlagTitle, mLblEffect;
    Ref<IconNumberButton> mFlagBtn;
    int32_t mIndex = 0;
    bool mIsUnlocked = false;
};

void BattleFlagView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("flag"));
}

void BattleFlagView::OnBind(Binder& node) {
    node("top_part/mLblHorn", mLblHorn);
    node("mScrollView/Viewport/Content/Flags", mFlags);
}

void BattleFlagView::ShowBattleFlagInfo(const BuildingModel& building) {
    if (const Ptr<ItemInfo> horns = Bag().EnsureGetItemById(BuildController::HornItemId))
        horns->Count.Subscribe({this, [this](int64_t count) { mLblHorn->SetText(HornsOwned(count)); }})
            .AddTo(Disposables());
    const auto reachable = std::ranges::count_if(Flags().FlagModel.BattleFlagList, [&](const BattleFlagData& flag) {
        return flag.UnlockLevel <= building.MaxLevel;
    });
    for (int32_t index = 0; index < reachable; ++index)
        mListItems.emplace_back(AddSubitemToNode<BattleFlagItem>(mFlags))->SetBattleFlagData(index, building.Level);
}

void BattleFlagView::UpdateActiveCountDown(int32_t index, int32_t seconds) {
    if (mShownCountDown == std::pair(index, seconds)) return;
    mShownCountDown = {index, seconds};
    const std::string text = Lang::GetString("challenge_attack_time", TimeHelper::GetFullTimeStringBySeconds(seconds));
    for (const Ref<BattleFlagItem>& item : mListItems) item->UpdateActiveCountDown(text, index);
}

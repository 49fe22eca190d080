/*
 * Shows one place of a line-up: the hero's card, the icon of his skill, a hint and sometimes a
 * pointing hand. OnBind finds the nodes, OnInitializeComponent puts the two presenters into them,
 * and Binding fills these from a model that it also keeps. Later clicks read this kept model, so
 * they follow the latest Binding. The cell never changes the line-up; a click on an unlocked place
 * goes out through OnPlace.
 */
#include "battle/views/RTSTroopsCell.h"

#include "battle/views/RTSTroopsLineup.h"
#include "config/general/BuildingTables.h"
#include "config/types/BuildingType.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/skills/SkillCards.h"
#include "heroes/views/HeroCardSmall.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/GuideHand.h"

void RTSTroopsCell::Binding(const RTSTroopsCellModel& model, int32_t row) {
    mModel = model;
    mRow = row;
    Ptr<HeroCardInfo> hero = model.HeroInfo;
    mBackground->SetActive(!model.IsHelpCell);
    mLentBackground->SetActive(model.IsHelpCell);
    ShowHand(model.ShowFinger);
    mHint->SetText(Description());
    // The presenter gets an empty card where there is no hero, so a free and a locked place differ
    // only by CardStyle.
    mHero->SetContext(hero ? hero : Ptr<HeroCardInfo>(HeroCardInfo::CreateEmpty()), CardStyle());
    if (Ptr<HeroCardSmall> card = hero ? mHero->GetItemView<HeroCardSmall>() : nullptr)
        card->SetCardStyle(EnumHeroSmallCardStyle::ReplaceableStyle);
    Ptr<RTSSkill> skill = hero && hero->Skill ? hero->Skill->GetFirstRTSSkill() : nullptr;
    mSkill->SetActive(skill != nullptr);
    if (skill) mSkill->SetContext(skill, EnumPresenterStyle::BorderIconOnlyStyle);
}

void RTSTroopsCell::OnBind(Binder& node) {
    node("m_layerHeroSkill/Bg", mBackground)("m_layerHeroSkill/BgHelp", mLentBackground);
    node("m_layerHeroSkill/m_nodeHero", mHeroPlace)("m_layerHeroSkill/m_nodeSkill", mSkillPlace);
    node("m_layerHeroSkill/m_lblDesc", mHint);
}

void RTSTroopsCell::OnInitializeComponent() {
    const auto present = [this](Ptr<Node> place, auto onClick) {
        const Ref<ItemPresenter> presenter = AddSubitemToNode<ItemPresenter>(place);
        presenter->SetContextScaleSize(place->Size());
        presenter->SetClickListener({this, [onClick](Ptr<ItemPresenter>) { onClick(); }});
        return presenter;
    };
    mHero = present(mHeroPlace, [this] { OnClickHero(); });
    mSkill = present(mSkillPlace, [this] {
        // Skill needs no check here, because Binding shows this icon only if the hero has a skill
        // for battles.
        if (mModel.HeroInfo) HeroSkillInfoAlert::Open(*mModel.HeroInfo->Skill->GetFirstRTSSkill());
    });
}

void RTSTroopsCell::OnClickHero() {
    // Lasts until the next Binding, which shows the hand again if the model still asks for it.
    ShowHand(false);
    if (mModel.IsLockCell)
        ToastOf("rts_hero_unlock", NeededLevel());
    else
        OnPlace(mModel.HeroInfo, mModel.IsHelpCell);
}

std::string RTSTroopsCell::Description() const {
    if (mModel.IsLockCell) return Lang::GetString("rts_hero_unlock", NeededLevel());
    return mModel.IsHelpCell && !mModel.HeroInfo ? Lang::GetString("JointHelpHeroCell_Desc") : "";
}

EnumPresenterStyle RTSTroopsCell::CardStyle() const {
    if (mModel.IsLockCell) return EnumPresenterStyle::LockedStyle;
    return mModel.HeroInfo ? EnumPresenterStyle::NormalStyle : EnumPresenterStyle::AddStyle;
}

int32_t RTSTroopsCell::NeededLevel() const {
    Ptr<const BuildingConfigLine> building =
        BuildingConfig::GetDataById(static_cast<int32_t>(EnumBuildingType::RTS_CLIMB));
    // Rows count from 0, the table's troop numbers from 1: row 4 asks for the level that unlocks 5
    // troops.
    return building ? building->GetUnlockLevelByRtsTroopNumber(mRow + 1) : 0;
}

void RTSTroopsCell::ShowHand(bool show) {
    constexpr float angle = -45;
    // Made at first need, then only shown or hidden, so a cell never holds two hands.
    if (show && !mGuideHand) {
        mGuideHand = AddSubitemToNode<GuideHand>(mHeroPlace);
        mGuideHand->SetDirection(angle, /*flip=*/false);
    }
    if (mGuideHand) mGuideHand->SetActive(show);
}

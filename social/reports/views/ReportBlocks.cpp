/*
 * Fills one titled block of a report with rewards, heroes, plane equipment or bonuses. Heroes,
 * equipment and bonuses share the helpers ShowCards, for the pictures, and ShowEffectRows, for the
 * lines of name and value. What is shown has to agree with the static height functions of
 * ReportBlock, which count the same lists without building a view. ReportRowWithBlocks keeps one
 * block for each kind, so a row asks Block for it first and fills it only if it gets one.
 */
#include "social/reports/views/ReportBlocks.h"

#include "airforce/core/AfUIController.h"
#include "airforce/core/AirforceSystem.h"
#include "heroes/core/HeroCardInfo.h"
#include "social/reports/views/ReportRows.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemPresenter.h"

namespace Mail {

namespace {

// Silver counts as a resource here. A type that isn't listed gets 0, which ShowRewards leaves out
// of the text.
int32_t ExtraOf(EnumRewardType type, int32_t extraExperience, int32_t extraResources) {
    using enum EnumRewardType;
    switch (type) {
        case R_WOOD:
        case R_STONE:
        case R_IRON:
        case R_FOOD:
        case R_SILVER: return extraResources;
        case R_EXP: return extraExperience;
        default: return 0;
    }
}

}  // namespace

void ReportBlock::OnBind(Binder& node) {
    node("Title/mLblTitle", mTitle)("mNodeCards", mCards)("mNodeRewards", mRewards);
    node("mLblNoEffect", mNoEffects)("mNodeEffects", mEffects);
}

void ReportBlock::ShowRewards(const ItemPresenterInfoList& rewards, int32_t extraExperience, int32_t extraResources) {
    mTitle->SetText(Lang::GetString(Lang::Rewards));
    ShowItems<MailDetectRewardPreviewCell>(
        mRewards, rewards, [&](MailDetectRewardPreviewCell& row, const Ref<ItemPresenterInfo>& reward, int index) {
            const int32_t extra = ExtraOf(reward->RewardType, extraExperience, extraResources);
            // 1200 wood with 300 extra resources reads "+1,200+300"; without an extra it is just
            // "+1,200".
            row.SetData(reward, "+" + CountText(reward->Count.Value()) + (extra > 0 ? "+" + CountText(extra) : ""),
                        /*hasFrame=*/true);
            row.SetIndex(index);
        });
}

void ReportBlock::ShowHeroes(const HeroCards& heroes, const SkillValues& effects, bool saysNone) {
    mTitle->SetText(Lang::GetString("report_heroes"));
    ShowCards({heroes.begin(), heroes.end()});
    // HeroesHeight keeps one effect line free for this note under the same condition: 65 + 100 +
    // 40 = 205 without effects. Change both together.
    mNoEffects->SetActive(effects.empty() && saysNone);
    std::vector<Effect> rows;
    for (const HeroOneSkillValue& effect : effects) rows.push_back({effect.Name, effect.FormatValue});
    ShowEffectRows(rows);
}

void ReportBlock::ShowEquipment(const RefList<AirplaneEquipInfo>& pieces, const EffectValues& effects) {
    mTitle->SetText(Lang::GetString("report_plane_equipment"));
    ShowCards({pieces.begin(), pieces.end()});
    ShowEffectRows(Percentages(effects));
}

void ReportBlock::ShowEffects(const EffectValues& effects) {
    mTitle->SetText(Lang::GetString("report_bonuses"));
    ShowEffectRows(Percentages(effects));
}

std::vector<ReportBlock::Effect> ReportBlock::Percentages(const EffectValues& effects) {
    std::vector<Effect> rows;
    // The values are percentages already and aren't multiplied: 12.5 becomes "12.50%", and
    // ShowEffectRows puts the plus in front.
    for (const auto& [effect, value] : effects) rows.push_back({EffectName(effect), NumberText(value, "N2") + "%"});
    return rows;
}

void ReportBlock::ShowCards(const ItemPresenterInfoList& things) {
    mCards->SetActive(!things.empty());
    ShowItems<ItemPresenter>(mCards, things, [](ItemPresenter& card, const Ref<ItemPresenterInfo>& thing) {
        card.SetContext(thing);
        card.SetContextScaleSize({90, 90});
        const auto piece = Cast<AirplaneEquipInfo>(thing);
        // Heroes and pieces of equipment both come through here, and only a piece opens a view.
        // Other cards get an empty callback, so that no click of an earlier piece stays on the
        // card. The lambda holds its own reference to the piece.
        card.SetClickListener(!piece ? Callback<Ptr<ItemPresenter>>() : [piece](Ptr<ItemPresenter>) {
            Systems().Airforce()->UIController.OpenAfEquipInfoViewByConfig(
                *piece->Config, piece->StrengthenLevel.Value(), piece->RefineLevel.Value());
        });
    });
}

void ReportBlock::ShowEffectRows(const std::vector<Effect>& effects) {
    ShowItems<MailDetectEffectCell>(mEffects, effects, [](MailDetectEffectCell& row, const Effect& effect, int index) {
        row.SetData(effect.Name, "+" + effect.Value);
        row.SetIndex(index);
    });
}

// The result is null whenever isShown is false, even if the block exists, so callers must check it
// before they fill it. BlockCount is no valid kind.
Ptr<ReportBlock> ReportRowWithBlocks::Block(BlockKind kind, bool isShown) {
    Ref<ReportBlock>& block = mBlocks[kind];
    // `block` refers to the slot in mBlocks, so the new block is kept there and found again by the
    // next call.
    if (isShown && !block) block = AddSubitemToNode<ReportBlock>(mBlocksPart);
    if (block) block->Root()->SetActive(isShown);
    return isShown ? Ptr<ReportBlock>(block) : nullptr;
}

}  // namespace Mail

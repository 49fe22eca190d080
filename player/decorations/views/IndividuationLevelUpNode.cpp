/*
 * Runs the panel that raises a skin's level with materials from the bag. ShowView() shows the
 * level and effects and builds the list of materials. A changed count goes to OnValueChanged(),
 * which caps it and redraws the preview, the effects and the cards. DoUpdate() hands the chosen
 * materials to the provider, whose callback starts over with ShowView(). The chosen counts live in
 * the shared material models, not in the cards, so the cards can be redrawn from mMaterials and
 * mSelected at any time.
 */
#include "player/decorations/views/IndividuationLevelUpNode.h"

#include "city/items/ItemModel.h"
#include "config/general/PresentationTables.h"
#include "engine/core/Sort.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/InfoDetailCell.h"
#include "ui/controls/input/InputBarWithButton.h"
#include "ui/items/ItemCards.h"
#include "ui/windows/SmallMoreDetail.h"

namespace {

using SkinMaterial = IndividuationLevelUpNodeMaterialModel;

// An effect now, and some levels on.
struct IndividuationLevelUpAdapter : InfoDetailsInfo, IDetailsTwoValue {
    IndividuationLevelUpAdapter(Ref<PersonalDecoInfo> skin, int32_t addLevel, const Game_EffectConfigLine& effect,
                                int32_t baseValue)
        : skin(std::move(skin)), addLevel(addLevel), baseValue(baseValue), effect(effect) {}

    std::string GetDetailsStr() const override { return Lang::GetString(effect.Name); }
    std::string GetFirValue() const override { return ValueAt(skin->ShownLevel()); }
    std::string GetSecValue() const override {
        // Stops at the top level: from level 9 of 10 with 3 to add, the value for level 10 is
        // shown.
        return ValueAt(std::min(skin->ShownLevel() + addLevel, skin->Config->Max_Level));
    }
    std::string ValueAt(int32_t level) const { return effect.GetStringValue(skin->EffectValueAt(level, baseValue)); }

    // Without the signs that ValueAt() writes.
    SmallMoreDetailItemDataList GenMoreDetailData() const {
        const char* format = effect.Show == 1 ? "{0:0.#}" : "{0:0.#}%";
        // The first line holds the headings of the two columns; the levels follow it.
        SmallMoreDetailItemDataList lines{
            {.ItemName = Lang::GetString("heroLevel_name"), .ContentList = {Lang::GetString(Lang::Bonus)}}};
        for (int32_t level = 1; level <= skin->Config->Max_Level; ++level)
            lines.push_back({.ItemName = std::to_string(level),
                             .ContentList = {Format(format, skin->EffectValueAt(level, baseValue))}});
        return lines;
    }

    const Ref<PersonalDecoInfo> skin;
    const int32_t addLevel, baseValue;
    // Only a reference, so the config row must outlive this adapter.
    const Game_EffectConfigLine& effect;
};

class IndividuationLevelUpCell : public InfoDetailCell, public IDetailsAppendItem {
    std::vector<Ref<UIItem>> GetAppendItemList(Ptr<Node> parent) override {
        const Ref<InfoDetailsBtnItem> button = AddSubitemToNode<InfoDetailsBtnItem>(parent);
        button->SetData(ButtonStyleEnum::IconButtonSquareSmallWaring, InfoDetailsBtnItem::EnumType::en40X40,
                        {this, &IndividuationLevelUpCell::ShowLevels});
        return {button};
    }
    void ShowLevels() {
        // The cell knows its row only by a base type, so it has to be given adapters, as
        // ShowEffectNode() does.
        const Ptr<IndividuationLevelUpAdapter> effect = Cast<IndividuationLevelUpAdapter>(mRow);
        OpenAlert<SmallMoreDetailView>({ViewLayer::Tips})
            ->SetData(effect->GetDetailsStr(), effect->GenMoreDetailData());
    }
};

class IndividuationLevelUpMaterialCard : public UIItem {
public:
    void ShowView(const SkinMaterial& material, bool isSelected, Callback<int32_t> onCountAsked) {
        const auto held = static_cast<int32_t>(material.ItemInfo->Count.Value());
        mCard->SetContext(material.ItemInfo);
        mCard->SetConsumeNumber(material.SelectCount, EnumTextStyleColorOverride::None);
        mCard->Presenter()->SetSelectAble(material.SelectCount > 0);
        // A tap asks for one more, up to what is held: with 2 chosen of 5 it asks for 3, with 5 of
        // 5 for 5 again. The number is fixed when the card is drawn, so the cards must be redrawn
        // after a count changes.
        mCard->Presenter()->SetClickListener(
            {this, [=, count = std::min(material.SelectCount + 1, held)](Ptr<ItemPresenter>) { onCountAsked(count); }});
        // Only the material changed last has its bar, and going back to 0 hides it again.
        mInputBar->SetActive(isSelected && material.SelectCount > 0);
        mInputBar->SetValueRange(0, held);
        // Set without notifying the listener. The cards are redrawn from within OnValueChanged(),
        // so a notification here would lead straight back into it.
        mInputBar->SetValueFrozenCallback(material.SelectCount);
        mInputBar->SetValueChangedLisenter(onCountAsked);
    }

private:
    void OnBind(Binder& node) override { node("Card", mCard)("mInputBar", mInputBar); }

    Ref<ItemCardWithNumber> mCard;
    Ref<InputBarWithButton> mInputBar;
};

}  // namespace

void IndividuationLevelUpNode::OnBind(Binder& node) {
    node("Exp/mLblLevel", mLevel)("Exp/mLblCaption", mCaption)("Exp/mLblExp", mExperience);
    node("Exp/mLblAddExp", mAddedExperience)("Exp/mLblAddLevel", mAddedLevels);
    node("Bars/mBar", mBar)("Bars/mPreviewBar", mPreviewBar)("mEffectNode", mEffects);
    node("Materials/mTableView", mMaterialCards)("Materials/mLblEmpty", mEmptyHint);
}

void IndividuationLevelUpNode::ShowView(const Ref<PersonalDecoInfo>& skin) {
    mSkin = skin;
    ShowLevel();
    // Until something is chosen, the effects are compared with those one level on.
    ShowEffectNode(1);

    // The list is rebuilt below, so the former selection would no longer belong to it.
    mSelected = nullptr;
    mMaterials.clear();
    // Used_Id pairs an item id with its worth. Items that aren't in the bag are left out, so the
    // hint for an empty list appears when none of the usable ones is held.
    for (auto [id, worth] : ParsePairs(skin->Config->Used_Id)) AddIfInBag(mMaterials, id, worth);
    SortByKey(mMaterials, [](const auto& material) { return material->Worth; });
    mEmptyHint->SetActive(mMaterials.empty());
    ShowMaterials();
}

void IndividuationLevelUpNode::ShowLevel() {
    const int32_t exp = mSkin->Exp.Value(), perLevel = mSkin->Config->Per_Level_Exp;
    mLevel->SetText(Format("Lv.{0}", mSkin->ShownLevel()));
    mCaption->SetText(IsAtMaxLevel() ? Lang::GetString("herolevel_max") : Lang::GetString("gain_exp_text"));
    mExperience->SetText(IsAtMaxLevel() ? "" : Format("{0}/{1}", exp, perLevel));
    // The bar is full at the top level, and also if a level costs nothing, which avoids a division
    // by zero. Otherwise 30 of 120 gives 0.25.
    mBar->SetValue(IsAtMaxLevel() || perLevel <= 0 ? 1 : static_cast<float>(exp) / static_cast<float>(perLevel));
    mAddedExperience->SetText("");
    mAddedLevels->SetText("");
    mPreviewBar->SetValue(0);
}

// Effects missing from the table get no row. With addLevel 0, as when the chosen materials don't
// yet fill a level, both columns show the same value.
void IndividuationLevelUpNode::ShowEffectNode(int32_t addLevel) {
    RefList<InfoDetailsInfo> rows;
    for (auto [id, value] : mSkin->Effects())
        if (const auto effect = Game_EffectConfig::GetDataById(id))
            rows.push_back(Make<IndividuationLevelUpAdapter>(mSkin, addLevel, *effect, value));
    ShowItems<IndividuationLevelUpCell>(mEffects, rows);
}

void IndividuationLevelUpNode::ShowMaterials() {
    ShowRows<IndividuationLevelUpMaterialCard>(
        mMaterialCards, mMaterials, [this](IndividuationLevelUpMaterialCard& card, const Ref<SkinMaterial>& material) {
            // Selection is compared by identity, not by item id. The callback holds its own
            // reference to the material, so it doesn't depend on the list staying as it is.
            card.ShowView(*material, material == mSelected,
                          {this, [this, material](int32_t count) { OnValueChanged(count, material); }});
        });
}

void IndividuationLevelUpNode::OnValueChanged(int32_t count, const Ref<SkinMaterial>& current) {
    if (IsAtMaxLevel()) return ToastOf("herolevel_max");
    // This first preview serves only to find how much of the count is allowed. If 5 are asked for
    // and 3 allowed, 3 are kept and a toast explains why.
    current->SelectCount = DecoLevelUpPreview(*mSkin, mMaterials, *current, count).AllowedCount;
    if (current->SelectCount != count) ToastOf("herolevel_max");
    mSelected = current;

    // Built anew after the cap, so that gain, levels and bar describe the count that was kept and
    // not the one asked for.
    const DecoLevelUpPreview preview(*mSkin, mMaterials, *current, current->SelectCount);
    mAddedExperience->SetText(preview.Gain > 0 ? Format("+{0}", preview.Gain) : "");
    mAddedLevels->SetText(preview.AddLevel > 0 ? Lang::GetString("hero_level_add", preview.AddLevel) : "");
    mPreviewBar->SetValue(preview.Progress);
    ShowEffectNode(preview.AddLevel);
    ShowMaterials();
}

void IndividuationLevelUpNode::DoUpdate() {
    // Gathered from the counts that OnValueChanged() has already capped.
    const DecoMaterials chosen = ChosenOf(mMaterials);
    const bool isOwned = mSkin->Have.Value();
    // The order picks the message: an owned skin at its top level says so even if it is only lent
    // for a time, and missing materials are mentioned only once the skin could gain levels at all.
    if (isOwned && IsAtMaxLevel()) return ToastOf("herolevel_max");
    // "Only skins that are yours for good gain levels."
    if (!isOwned || !mSkin->IsForever()) return ToastOf(165046);
    if (chosen.empty()) return ToastOf("heroRankUpdate_noMaterials");
    // The panel is reloaded whatever the callback's flag says, which also drops the chosen counts.
    Systems().Player()->PersonalDecoProvider().UpgradeDecoration(mSkin, chosen,
                                                                 {this, [this](bool) { ShowView(mSkin); }});
}

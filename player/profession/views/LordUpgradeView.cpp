/*
 * Fills the window parts that professions' skills and small talents share. ShowUpgrade sets the
 * texts and decides by the next effect whether there is anything left to upgrade, while
 * ShowConditions turns each condition into a row for the common upgrade cell. The two don't call
 * each other, so a derived window has to call both to fill everything. OnBind must have run before
 * either, as they use the bound nodes at once.
 */
#include "player/profession/views/LordUpgradeView.h"

#include "city/buildings/conditions/UpgradeCondition.h"
#include "ui/ViewParts.h"
#include "ui/windows/SmallMoreDetail.h"

namespace {

class LordConditionAdapter : public DefaultUpgradeConditionItemAdapter {
public:
    // The base gets nullptr for its condition, so what a row shows has to come from mCondition
    // through the overrides below.
    explicit LordConditionAdapter(LordCondition condition)
        : DefaultUpgradeConditionItemAdapter(nullptr), mCondition(std::move(condition)) {}

    std::string GetIcon() override { return mCondition.Icon; }
    std::string GetNameLabelText() override { return mCondition.Text; }
    std::string GetNumValueLabelText() override { return mCondition.Count; }
    bool GetNumValueLabelVisible() override { return !mCondition.Count.empty(); }
    bool GetYesSpriteVisible() override { return mCondition.IsOk; }
    bool GetNoSpriteVisible() override { return !mCondition.IsOk; }
    bool GetOperationVisible() override { return false; }
    EnumTextStyleColorOverride GetNameLabelColor() override { return WarnIf(!mCondition.IsOk); }

private:
    const LordCondition mCondition;
};

}  // namespace

void LordUpgradeView::OnBind(Binder& node) {
    node("Title/txt_Title", mTitle)("InfoNode/Texts/m_desLabel", mDescription);
    node("InfoNode/Texts/m_curLabel", mCurrentEffect)("InfoNode/Texts/m_nextLabel", mNextEffect);
    // Looks up the callback at the click and not at binding, so the button opens the details that
    // ShowUpgrade stored last.
    node("InfoNode/mMoreInfoBtn", [this] { mOpenMoreInfoView(); });
    node("ContentNode/Needs", mNeeds)("mlblMaxLvlTips", mMaxLevelHint)("ContentNode", mContent);
    node("mLayerBottom", mBottom);
    node("ContentNode/mNodeConditionList", mConditions)("ContentNode/mNodeMultiCheck", mOptionsPart);
    node("ContentNode/mNodeMultiCheck/mNodeMultiCheckList", mOptions);
}

void LordUpgradeView::ShowUpgrade(const Shown& shown) {
    const bool hasNext = !shown.NextEffect.empty();
    mTitle->SetText(shown.Name);
    mDescription->SetText(shown.Desc);
    mCurrentEffect->SetText(Lang::GetString(Lang::Now, shown.Effect));
    mNextEffect->SetText(Lang::GetString(121996, shown.NextEffect));  // "Next level: {0}"
    mNextEffect->SetActive(hasNext);
    mContent->SetActive(hasNext);
    mBottom->SetActive(hasNext);
    mMaxLevelHint->SetActive(!hasNext);
    // The name is copied but the infos are held by reference until the button is pressed, so they
    // must outlive this window; a temporary passed as MoreInfos would dangle.
    mOpenMoreInfoView = [name = shown.Name, &infos = shown.MoreInfos] {
        const auto body = OpenAlert<SmallMoreDetailView>({ViewLayer::Tips});
        body->SetAnalyzor(SimpleSmallMoreDetailViewAnalyzor(name, infos, EnumEffShowType::UnDefined));
    };
}

void LordUpgradeView::ShowConditions(const std::vector<LordCondition>& musts,
                                     const std::vector<LordCondition>& options) {
    const auto show = [this](Ptr<Node> node, const std::vector<LordCondition>& conditions) {
        RefList<IUpgradeConditionItemAdapter> rows;
        for (const LordCondition& condition : conditions) rows.push_back(Make<LordConditionAdapter>(condition));
        ShowItems<CommonUpgradeCellItem>(node, rows);
    };
    show(mConditions, musts);
    show(mOptions, options);
    // With musts alone the list of needs shows without the options part; with neither, both are
    // hidden.
    mNeeds->SetActive(!musts.empty() || !options.empty());
    mOptionsPart->SetActive(!options.empty());
}

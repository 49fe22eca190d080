/*
 * Fills two alerts on the Tips layer. The first sets the conditions of a locked class against the
 * player's progress and gives each unmet one a button that leads there. The second compares the
 * owned points with the price of a research, and offers either to pay or to get more. What a
 * handler needs from the alert is read before CloseAlert, so no member is used after closing.
 */
#include "city/research/views/ScienceTipViews.h"

#include "app/specs/ResourceSpec.h"
#include "city/buildings/BuildingUtils.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/usetool/UseToolViews.h"
#include "city/research/ScienceRootCfg.h"
#include "city/research/views/ScienceViewParts.h"
#include "progression/purchases/PackOffers.h"
#include "ui/alerts/ToastOf.h"

// ---- a locked class ----

void ScienceUnlockTipView::Condition::Show(const std::string& text, bool isMet) {
    Label->SetText(text);
    Label->SetColorOverride(WarnIf(!isMet));
    // The two marks are opposites, and the button goes with the negative one, so a met condition
    // offers no way to it.
    Yes->SetActive(isMet);
    No->SetActive(!isMet);
    Go->SetActive(!isMet);
}

void ScienceUnlockTipView::Open(int32_t needBuildingLevel, int32_t preClassID) {
    ScienceUnlockTipView& tip = *OpenAlert<ScienceUnlockTipView>({ViewLayer::Tips});
    // Any count but 0 is shown as the number of rebuilds; with 0 the text falls back to the plain
    // level.
    const int32_t rounds = BuildingUtils::GetExpandReBuildLv(needBuildingLevel);
    // "Rebuilt {0}"
    const std::string level =
        rounds ? Lang::GetString(163147, rounds) : Lang::GetString(Lang::Level, needBuildingLevel);
    // Reaching the level is enough: if 10 is needed, 10 meets the condition and 9 doesn't.
    const bool isHighEnough = ScienceController::InstituteLevel() >= needBuildingLevel;
    tip.mBuilding.Show(Format("{0} {1}", Lang::GetString(102003), level), isHighEnough);  // "Research Institute"
    if (isHighEnough) {
        // Has to follow Show, which sets the label's colour itself and would overwrite the green.
        tip.mBuilding.Label->SetColorOverride(EnumTextStyleColorOverride::Green);
        // The met condition moves to the end, so that the class, which may still be open, comes
        // before it.
        tip.mBuilding.Row->SetAsLastSibling();
    }

    const auto before = ScienceRootCfg_V2::GetDataById(preClassID);
    // An id without a config, such as 0, hides the second row. The method then ends with
    // mPreClassID still 0, which does no harm as the row's button is hidden too.
    tip.mClass.Row->SetActive(bool(before));
    if (!before) return;
    tip.mPreClassID = preClassID;
    tip.mClass.Icon->SetSprite(SpriteCollectionManager::GetSprite(CommonScienceDataProvider::ClassIcon(*before)));
    tip.mClass.Show(Lang::GetString(119454, CommonScienceDataProvider::ClassName(*before)),  // "Finish {0}"
                    ScienceViews::Tree().IsClassFinished(preClassID));
}

void ScienceUnlockTipView::OnBind(Binder& node) {
    // Both rows have children of the same names, so one helper binds them. Only the path and the
    // button's handler differ.
    const auto bind = [&](Condition& condition, const std::string& row, auto go) {
        node(row, condition.Row);
        node(row + "/mSprIcon", condition.Icon);
        node(row + "/mLblCondition", condition.Label);
        node(row + "/mSprNO", condition.No);
        node(row + "/mSprYES", condition.Yes);
        node(row + "/mBtnGO", condition.Go, go);
    };
    bind(mBuilding, "Content/mLayerCondition1", &ScienceUnlockTipView::GoToInstitute);
    bind(mClass, "Content/mLayerCondition2", &ScienceUnlockTipView::GoToClass);
}

void ScienceUnlockTipView::GoToInstitute() {
    // "The institute can't be upgraded while research is running."
    if (!CommonScienceDataProvider::IsAnyScienceResearching().empty()) return ToastOf(102355);
    // Reached only when nothing is being researched. Otherwise just the toast appears and the
    // alert stays open.
    CloseAlert();
    ScienceViews::Science().Controller().ProcessOpenBuildingUpgradeView();
}

void ScienceUnlockTipView::GoToClass() {
    // Copied first, because the member belongs to the alert that is about to close.
    const int32_t classId = mPreClassID;
    CloseAlert();
    ScienceViews::Science().Controller().ProcessOpenScienceListView(classId);
}

// ---- paying with points ----

void SciencePointResearchTipsView::Open(const ScienceListCellData& data) {
    OpenAlert<SciencePointResearchTipsView>({ViewLayer::Tips})->ShowTipsView(data);
}

void SciencePointResearchTipsView::OnBind(Binder& node) {
    node("Content/alert_content", mContent);
    node("Content/science_point_part/point_icon", mIcon);
    node("Content/science_point_part/point_cur", mOwned);
    node("Content/science_point_part/point_need", mNeeded);
    node("Content/btn_part/btn_get_more", mGetMoreButton, &SciencePointResearchTipsView::OfferMore);
    node("Content/btn_part/btn_research", mResearchButton, &SciencePointResearchTipsView::Research);
}

void SciencePointResearchTipsView::ShowTipsView(const ScienceListCellData& data) {
    // The id and the point type are kept for the buttons, which are pressed after this call has
    // ended.
    mScienceId = data.ID;
    mPointType = data.PointType();
    const std::string icon = ResourceSpec::GetResourceIconByType(mPointType);
    // Without a price the points aren't looked up. The owned amount is then 0, which still counts
    // as enough for a price of 0.
    const int64_t owned = data.Points() > 0 ? Resources().GetCurResourceByType(mPointType) : 0;
    const bool isEnough = owned >= data.Points();
    // "Spend {0} to finish this research at once?", "Research Points", "Advanced Research Points"
    mContent->SetText(Lang::GetString(119452, Lang::GetString(data.Points1Research > 0 ? 119450 : 119451)));
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(icon));
    mOwned->SetText(std::to_string(owned));
    mOwned->SetColorOverride(isEnough ? EnumTextStyleColorOverride::Green : EnumTextStyleColorOverride::Warning);
    mNeeded->SetText(Format("/{0}", data.Points()));
    mResearchButton->SetSpriteName(icon);
    mResearchButton->SetNumberText(std::to_string(data.Points()));
    // Just one of the two buttons is shown. With 25 points and a price of 30 the player sees "25"
    // in the warning colour, "/30" and the button to get more.
    mResearchButton->SetActive(isEnough);
    mGetMoreButton->SetActive(!isEnough);
}

void SciencePointResearchTipsView::Research() {
    // The request carries only the research's id, not the price that was shown.
    ScienceViews::Science().DataParser().RequestScienceDirectlyUsePoint(mScienceId);
    CloseAlert();
}

void SciencePointResearchTipsView::OfferMore() {
    // The items of each kind have consecutive ids: 210505 to 210510 for the first and 210511 to
    // 210516 for the second, so the ranges don't overlap.
    constexpr int32_t sizes = 6, smallestPoints = 210505, smallestAdvancedPoints = 210511;
    const bool isFirstKind = mPointType == EnumWorldResourceType::SciencePoint1;
    const int32_t smallest = isFirstKind ? smallestPoints : smallestAdvancedPoints;
    CloseAlert();
    RefList<ItemInfo> items;  // those that he has or can buy
    for (int32_t id = smallest; id < smallest + sizes; ++id)
        if (Ptr<ItemInfo> item = Bag().EnsureGetItemById(id);
            item && (item->Count.Value() > 0 || item->Config->Price() > 0))
            items.push_back(item);
    using Top = E_UseToolTopIconTextType;
    // If no item is left to offer, purchase packs for the same kind of points are shown instead.
    if (!items.empty())
        Systems().Item()->ShowUseToolViewIconText(
            items, Make<UseItemTopTextData>(isFirstKind ? Top::SciencePoint1 : Top::SciencePoint2));
    else
        PackOffers::Show(isFirstKind ? EnumIAPResType::SciencePoint1 : EnumIAPResType::SciencePoint2);
}

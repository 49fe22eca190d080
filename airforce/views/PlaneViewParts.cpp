#include "airforce/views/PlaneViewParts.h"

#include "engine/time/Timer.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/PackOffers.h"
#include "progression/tutorial/GuideSystem.h"
#include "progression/tutorial/core/ChapterSection.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/cells/GuideHand.h"
#include "ui/windows/UITitleAlertView.h"

void PlaneViews::Explain(const std::string& title, const std::string& description) {
    OpenAlert<UITitleAlertView>()->ShowDescString(title, description);
}

void PlaneViews::OfferManuals() {
    if (PackOffers::CheckIapLimit(Item(AIR_PLANE_UPGRADE_ITEM).Name())) return;
    EquipViews::OfferMoreOf(AIR_PLANE_UPGRADE_ITEM,
                            PackOffers::Those(std::vector{AIR_PLANE_UPGRADE_ITEM}, Lang::GetString("TradingLine_Buy")));
}

void PlaneViews::OfferReformPack(const AirplaneInfo& plane) {
    Ptr<IAPSystem> shop = Systems().IAP();
    if (!shop || !ArePacksOffered()) return Tell(119561);
    Ref<GoldExchangeItem> last;
    for (const auto& pack : shop->DataProvider.GetIapList(EnumIapType::AirPlanetReform))
        if (pack->AirPlanetID == plane.Config.ID) last = pack;
    shop->ShowPackageListView(last);
}

std::optional<PlaneViews::ChapterStep> PlaneViews::StepAbout(std::string_view section) {
    Ptr<GuideSystem> guide = Systems().Guide();
    if (!guide) return {};
    const auto& chapter = guide->ChapterSectionController.SectionProperty;
    if (!chapter.CheckSection(section)) return {};
    return ChapterStep{std::string(chapter.StepData->Area), chapter.Selectid};
}

void PlaneViews::TellTutorial(const std::string& message) {
    Systems().Guide()->ChapterSectionController.SectionProperty.Publish(message);
}

void PlaneViews::PointAt(UIContainer& view, Function<Ptr<Node>> target) {
    const auto point = [&view, target] { GuideHand::PointBriefly(view, target()); };
    Timer::After(0.5, {&view, point}).AddTo(view.Disposables());
}

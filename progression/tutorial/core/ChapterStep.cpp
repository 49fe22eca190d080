/*
 * Asks once, when a view creates it, whether the chapter's guide leads to that view, and copies
 * what to point at. The copies matter because Publish moves the guide on, while the view may still
 * need the old step's area.
 */
#include "progression/tutorial/core/ChapterStep.h"

#include "app/KelSystemManager.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/cells/GuideHand.h"

ChapterStep::ChapterStep(std::string_view section) {
    const Ptr<GuideSystem> guide = Systems().Guide();
    mIsMeant = guide && guide->ChapterSectionController.SectionProperty.CheckSection(section);
    if (!mIsMeant) return;
    Area = guide->ChapterSectionController.SectionProperty.StepData->Area;
    Selectid = guide->ChapterSectionController.SectionProperty.Selectid;
}

int32_t ChapterStep::AreaNumber() const { return NumberOrZero(Area); }

void ChapterStep::Publish(const std::string& message) const {
    if (mIsMeant) Systems().Guide()->ChapterSectionController.SectionProperty.Publish(message);
}

void ChapterStep::PointAt(UIContainer& view, std::function<Ptr<Node>()> target) {
    constexpr double secondsUntilHand = 0.5;
    // `target` is called only when the time is up, so it finds parts that the view builds
    // meanwhile. The timer is disposed with the view, which it holds by reference.
    Timer::After(secondsUntilHand, {&view, [&view, target] { GuideHand::PointBriefly(view, target()); }})
        .AddTo(view.Disposables());
}

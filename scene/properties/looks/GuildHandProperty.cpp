/*
 * Shows one hand at a time, which is made on the first request, reused while it exists, and closed
 * by a timer or with its owner.
 */
#include "scene/properties/looks/GuildHandProperty.h"

#include "app/KelSystemManager.h"
#include "config/guide/GuideTables.h"
#include "engine/time/Timer.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/cells/GuideHand.h"
#include "ui/main/HudView.h"

namespace {
constexpr double shownFor = 5;  // seconds
}

GuildHandProperty::~GuildHandProperty() { CloseHand(); }

Ptr<GuideHand> GuildHandProperty::GuideHand() const { return guideHand; }

void GuildHandProperty::ShowGuideHand(Ptr<HudView> hudView, Ptr<Node> follow) {
    using enum Section_Index_Enum;
    const Section_Index_Enum section = Systems().Guide()->GetCurrentGuideType();
    // Compares by the order of the enumeration, so a section placed between these two is excluded
    // as well.
    if (section >= Section_Worldmap_Resource_Gather && section <= Section_Worldmap_Monster_2)
        return;  // they have their own
    if (guideHand) {
        guideHand->Show();
    } else {
        guideHand = hudView->CreateHud<::GuideHand>(follow);
        guideHand->ShowWithJumperEvent(QuestJumperPlayerEvent::ClickWorldMap);
    }
    // Replaces the earlier timer, so a repeated request gets the full time again. Hide leaves the
    // timer running.
    autoClose = Timer::After(shownFor, {this, &GuildHandProperty::CloseHand});
}

void GuildHandProperty::Hide() {
    if (guideHand) guideHand->Hide();
}

void GuildHandProperty::CloseHand() {
    // The member is emptied before the hand closes, so a second call finds nothing to close.
    if (Ref<::GuideHand> hand = std::exchange(guideHand, nullptr)) hand->CloseSilently();
}

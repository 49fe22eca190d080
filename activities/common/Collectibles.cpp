/*
 * Turns an entry of a collection, given as a kind and an id in text form, into the three things a
 * page needs: the way to its source, its name and its picture. Each function is a switch over the
 * same four kinds, and nothing is kept between calls. A new kind therefore needs a case in all
 * three.
 */
#include "activities/common/Collectibles.h"

#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "airforce/core/AfUIController.h"
#include "airforce/core/AirforceSystem.h"
#include "app/KelSystemManager.h"
#include "foundation/utils/extensions/TypeExtension.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/decorations/views/IndividuationView.h"
#include "progression/quests/jumps/QuestSubjects.h"
#include "ui/core/UIManager.h"

// The main screen comes first, so whatever opens afterwards lies over it and not over the page he
// came from. When a hero or plane source is still locked, he stays on that main screen.
void GoToSourceOf(EnumActivityLinkCollectionType type, const std::string& id) {
    UIManager::BackToUIMain();
    switch (type) {
        case EnumActivityLinkCollectionType::Hero:
            if (CheckUnlocked(EnumUnlockType::YXZM)) Systems().Hero()->ShowHeroRecruitView();
            return;
        case EnumActivityLinkCollectionType::AirPlane:
            if (CheckUnlocked(EnumUnlockType::FJSD))
                Systems().Airforce()->UIController.OpenAirplaneShowView(EnumAirplaneShopTab::AirplaneShop);
            return;
        case EnumActivityLinkCollectionType::Skin:
            // Looks are keyed by number, so the text id is converted before the lookup; a robot's
            // id is passed on as text.
            return IndividuationView::Open(EnumPersonalCategory::HQSkin,
                                           Systems().Player()->PersonalDecoProvider().TryGetInfo(
                                               EnumPersonalCategory::HQSkin, TypeExtension::ToInt(id)));
        case EnumActivityLinkCollectionType::Robot: return CrazyRobot::ShowRobot(id);
    }
}

std::string NameOfCollectible(EnumActivityLinkCollectionType type, const std::string& id) {
    switch (type) {
        case EnumActivityLinkCollectionType::Hero: return QuestSubjects::Hero(id);
        case EnumActivityLinkCollectionType::AirPlane: return QuestSubjects::Plane(id);
        case EnumActivityLinkCollectionType::Skin: return QuestSubjects::Skin(id);
        case EnumActivityLinkCollectionType::Robot: return QuestSubjects::Robot(id);
    }
    // Reached only with a value outside the enum, such as a number cast to it.
    return "";
}

std::string PictureOfCollectible(EnumActivityLinkCollectionType type, const std::string& id) {
    switch (type) {
        case EnumActivityLinkCollectionType::Hero:
            // The card is built just to ask for its icon and is dropped at once; the name is
            // returned by value, so it outlives the card.
            return Make<HeroCardInfo>(TypeExtension::ToInt(id), EnumHeroDataSource::Others)->Icon();
        case EnumActivityLinkCollectionType::AirPlane: return "airplane_" + id;
        case EnumActivityLinkCollectionType::Skin: return "link_collection_skin";  // each has only a model
        case EnumActivityLinkCollectionType::Robot: return "crazy_robot_icon_" + id;
    }
    return "";
}

#pragma once
// A gift card: what it gives, and to which of his buildings, heroes, planes, pieces or robots.

#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

class AirplaneInfo;
class BuildingModel;
enum class EnumWorldResourceType : int32_t;

namespace ChristmasGiftCard {

enum class ChristmasGiftCardEnum : int32_t {
    None = 0,
    Build = 1,
    Res = 2,
    Activity = 3,
    Solider = 4,  // a status: troops cost less
    Battle = 5,   // a status: they fight better
    HeroLevel = 6,
    HeroStar = 7,
    HeroRank = 8,
    AirplaneLevel = 9,
    AirplaneStar = 10,
    Equip = 11,
    DesignatedAirplaneLevel = 12,  // from here on the card names whom it is for
    DesignatedAirplaneStar = 13,
    RobotLevel = 14,
    RobotReform = 15,
    RobotWeapon = 16
};

struct ActivityChristmasGiftCardModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Id;          // a number
    std::string ExchangeId;  // of the pack
    ChristmasGiftCardEnum Type{};
    std::string Para1, Para2;  // what they mean goes by the type
    int64_t EndTime = 0;       // of its sale, seconds
    int32_t LeftTime = 0;      // purchases

    // ---- for whom it is ----
    std::string Uuid;                            // of whom he has picked, or who is named
    Ref<::ItemPresenterInfo> ItemPresenterInfo;  // the same, to be shown
    bool NamesTarget() const { return Type >= ChristmasGiftCardEnum::DesignatedAirplaneLevel; }
    bool HasSlot() const { return Type >= ChristmasGiftCardEnum::HeroLevel; }
    int32_t Amount() const;                  // levels, stars or stages
    EnumWorldResourceType Resource() const;  // of a card with resources
    Ptr<BuildingModel> Building() const;     // that it raises, or that produces its resource; or none
    bool Show() const;                       // false while he lacks the building that it raises

    // ---- what it says ----
    std::string Icon() const;
    std::string Name() const;
    std::string Des() const;
    int64_t BuffTime() const;  // until then its status is active; 0: it isn't
};

}  // namespace ChristmasGiftCard

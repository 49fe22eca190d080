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
    Activity = 3,  // starts the event with blessed packs
    Solider = 4,   // a status effect: troops cost less
    Battle = 5,    // a status effect: troops fight better
    HeroLevel = 6,
    HeroStar = 7,
    HeroRank = 8,
    AirplaneLevel = 9,
    AirplaneStar = 10,
    Equip = 11,
    DesignatedAirplaneLevel = 12,  // this and all later types name their target on the card
    DesignatedAirplaneStar = 13,
    RobotLevel = 14,
    RobotReform = 15,
    RobotWeapon = 16
};

struct ActivityChristmasGiftCardModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Id;          // numeric
    std::string ExchangeId;  // of the pack
    ChristmasGiftCardEnum Type{};
    std::string Para1, Para2;             // their meaning depends on the type
    int64_t StartTime = 0, EndTime = 0;   // of its sale, seconds
    int32_t LeftTime = 0, TotalTime = 0;  // purchases: left, and allowed

    // ---- for whom it is ----
    std::string Uuid;                            // the target that he has picked, or that the card names
    Ref<::ItemPresenterInfo> ItemPresenterInfo;  // the same target, to be shown
    bool NamesTarget() const { return Type >= ChristmasGiftCardEnum::DesignatedAirplaneLevel; }
    bool HasSlot() const { return Type >= ChristmasGiftCardEnum::HeroLevel; }
    int32_t Amount() const;                  // levels, stars or stages
    EnumWorldResourceType Resource() const;  // for a card with resources
    Ptr<BuildingModel> Building() const;     // the one that it raises, or that produces its resource; or null
    bool Show() const;                       // false while he lacks the building that it raises

    // ---- what it says ----
    std::string Icon() const;
    std::string Name() const;
    std::string Des() const;
    int64_t BuffTime() const;  // end of its status effect; 0: not active
};

}  // namespace ChristmasGiftCard

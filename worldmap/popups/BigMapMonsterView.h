#pragma once
// The pop-up of a monster in the fields: troops march on it, or planes strike it at once.

#include <span>

#include "config/types/AttributeType.h"
#include "worldmap/popups/MonsterTileView.h"

class TwoIconNumberButton;
struct Field_Monster_FancyConfigLine;

class BigMapMonsterView : public MonsterTileView {
public:
    static void Open(const Ref<FieldMonsterTileModel>& model);
    static std::string TypeKeyOf(const Field_Monster_FancyConfigLine& row);  // its text and its sign
    // Items for an air strike: the one for the monster's level first, then those for higher levels.
    static std::span<const int32_t> AirStrikeItems(const Field_Monster_FancyConfigLine& monster);
    // Each of them makes a strike on it free, if its value is at least 1. Live servers may give them.
    static std::span<const AttributeType> FreeStrikePrivileges(const Field_Monster_FancyConfigLine& monster);

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void ShowFieldMonster(const Ref<FieldMonsterTileModel>& monster, const Field_Monster_FancyConfigLine& row);
    void ShowAttacksInARow();
    void ShowType();
    void ShowBuffs(Ptr<Zodiac> zodiac);
    void ShowAirStrike();
    void OnClickAirStrike();

    Ref<FieldMonsterTileModel> mMonster;
    const Field_Monster_FancyConfigLine* mRow = nullptr;
    int32_t mNeededStamina = 0;
    std::string mAirStrikeItemUuid;  // empty: the strike is free

    Ref<AdvancedImage> mTypeImage;
    Ref<StyledText> mTypeText, mAttacksInARowText;
    Ref<Node> mBuffIcons;
    Ref<IconNumberButton> mMarchButton;
    Ref<TwoIconNumberButton> mAirStrikeButton;
};

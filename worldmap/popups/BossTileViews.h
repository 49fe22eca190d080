#pragma once
// The pop-ups of the monsters that nobody defeats alone.

#include "worldmap/popups/MonsterTileView.h"

struct Largemoster_MapmailConfigLine;

// A giant: the target of a rally, once the player's embassy and the giants that he has beaten allow it.
class LargeMonsterTileView : public MonsterTileView {
public:
    static void Open(const Ref<LargeMonsterTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void ShowGiant(const Ref<LargeMonsterTileModel>& monster);
    void ShowButton(const Largemoster_MapmailConfigLine& row);
    void OnClickAttack();
    void OnClickFind();
    void OnClickGoUpgrade();

    Ref<AdvancedImage> mBust;
    Ref<StyledText> mHintText;
    Ref<StyledButton> mAttackButton, mFindButton, mGoUpgradeButton;
};

class BigMapWorldBossTileView : public MonsterTileView {
public:
    static void Open(const Ref<WorldBossTileModel>& model);

private:
    void OnBind(Binder& node) override;
    void OnClickAttack();
};

/*
 * Shows the state by swapping the sprite of an image that must exist.
 */
#include "ui/controls/TickBox.h"

#include "assets/sprites/SpriteCollectionManager.h"

void ShowTick(Ptr<Image> box, bool isTicked) {
    box->SetSprite(
        SpriteCollectionManager::GetSprite(isTicked ? "maillist_select_checked" : "maillist_select_unchecked"));
}

#pragma once
// What the player can tap and select on the map, beside its tiles. It stays selected until its owner says otherwise.

#include "engine/core/Disposable.h"
#include "scene/core/SceneEntity.h"

class WorldmapTouchable : public SceneEntity {
public:
    // An entity needs a type; nothing reads this one.
    explicit WorldmapTouchable(SceneObjectContext& context) : SceneEntity(EntityType::RTSBattleUnit) {
        SetSceneContext(context);
    }

    bool IsSelected() const { return mIsSelected; }
    void SetSelected(bool isSelected) {
        if (isSelected == mIsSelected) return;
        mIsSelected = isSelected;
        OnSelectChanged();
    }
    void OnClick() override { SetSelected(true); }
    virtual void Dispose() { UnRegisterCollierIds(); }

protected:
    virtual void OnSelectChanged() {}

private:
    bool mIsSelected = false;
};

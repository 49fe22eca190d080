#pragma once
// An image that knows its sprite by name, tells which sprites are in use, and can keep its sprite's size and pivot.

#include "engine/ui/Image.h"
#include "foundation/utils/ui/SpriteReference.h"

class AdvancedImage : public Image, public IComponentWithSpriteReference {
public:
    // Called for each sprite that an image starts or stops showing, for the new one first.
    static Callback<Ref<Sprite>>& SpriteOnUseCallback();
    static Callback<Ref<Sprite>>& SpriteOnUnUseCallback();

    const std::string& GetSpriteName() const { return mSpriteName; }
    void SpriteToSpriteName() override;
    void SpriteNameToSprite() override {}  // for derived images
    bool IsSpriteMissing() const override { return !mSpriteName.empty() && !GetSprite(); }

    // Both hold for simple images only, also for the sprites to come.
    bool GetKeepPivot() const { return mKeepPivot; }
    void SetKeepPivot(bool keep);
    bool GetKeepNativeSize() const { return mKeepNativeSize; }
    void SetKeepNativeSize(bool keep);

    void SetAllDirty() override;
    void OnWake() override;
    void OnDestroy() override;
    void OnPopulateMesh(MeshBuilder& mesh) override;
    void ListFields(Fields& f) override;

private:
    void BeginUse();
    // A sprite that was cut along its outline brings a mesh of its own.
    void GenerateSimplePolySprite(MeshBuilder& mesh, const Sprite& sprite) const;

    std::string mSpriteName;
    Ref<Sprite> mCurrentSprite;  // the one last reported as in use
    bool mKeepNativeSize = false, mKeepPivot = false, mIsAwake = false;
    bool mIsCounted = false;  // whether a callback was told of its use
};

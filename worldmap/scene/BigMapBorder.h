#pragma once
// The frame around the world map.

#include <optional>

#include "scene/properties/AssetBundleProperty.h"

class BigMapBorder : public Counted {
public:
    ~BigMapBorder() override { Destory(); }

    void LoadView(Vector2 size, Ptr<Node> parent);  // the world's extent
    void Destory();
    size_t PieceCount() const { return mPieces.size(); }

private:
    // `turn` is in degrees; the whole frame has none.
    void AddPiece(const char* bundle, Ptr<Node> parent, const Vector3& place, std::optional<float> turn);

    std::vector<Ref<AssetBundleRenderProperty>> mPieces;
};

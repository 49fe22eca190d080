#pragma once
// The pop-ups of thrones.

#include "worldmap/contested/BigMapThroneTileView.h"
#include "worldmap/kingdom/throne/ThroneTiles.h"

// The pop-up of the thrones that share the times of the war.
class BigMapWarThroneView : public BigMapThroneTileView {
protected:
    void Show(const Ref<ThroneWarTileModel>& model, const char* name, Callback<> showInfo);
};

class BigMapBigThroneView : public BigMapWarThroneView {
public:
    static void Open(const Ref<BigThroneTileModel>& model);
};

class BigMapTrebuchetView : public BigMapWarThroneView {
public:
    static void Open(const Ref<TrebuchetTileModel>& model);
};

class BigMapSmallThroneView : public BigMapThroneTileView {
public:
    static void Open(const Ref<SmallThroneTileModel>& model);

private:
    void Show(const Ref<SmallThroneTileModel>& model);
};

// Before the throne opens, a tap only tells what it will bring.
class BigThroneWarNotice : public UIAlertBody {
public:
    static void Open() { OpenAlert<BigThroneWarNotice>(); }
};

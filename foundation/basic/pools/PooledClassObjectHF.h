#pragma once
// The base of objects that a pool hands out and takes back. Nobody uses it. "HF" means "hot fix": code that
// could be replaced on its own.

#include "engine/core/Ref.h"

class PooledClassObjectHF : public Counted {
public:
    virtual void New(Ptr<Counted> param) = 0;  // it is handed out, new or again
    virtual void DestroyClass() = 0;           // gives itself back
    virtual void Delete() = 0;                 // it is taken back

    bool IsDelete() const { return mIsWaiting; }
    void SetDelete(bool isDelete) { mIsWaiting = isDelete; }

    bool __bPoolNew = false;  // made by a pool: only such objects go back

private:
    bool mIsWaiting = false;  // in its pool
};

#pragma once
// A request for one file, which can be cancelled. Derived classes use the file, for example to load an asset.

#include "assets/download/DownloadJob.h"
#include "engine/core/Disposable.h"

class DownloadRequestWithCallback : public Counted {
public:
    DownloadRequestWithCallback(Ref<DownloadJobDescriptor> job, EnumGroupPriority group,
                                DownloadCallback success = nullptr, DownloadCallback failure = nullptr);

    const Ref<DownloadJobDescriptor> JobDescriptor;
    const EnumGroupPriority GroupPriority;

    // Requests the file, which may arrive before this returns. The handle keeps the request alive; disposing it cancels
    // the request.
    Disposable Send();

protected:
    virtual void OnDownloaded(DownloadJob job) { mOnSuccess(job); }
    virtual void OnDownloadFailed(DownloadJob job) { mOnFailure(job); }
    virtual void OnDisposed() {}

private:
    void Dispose();

    DownloadCallback mOnSuccess, mOnFailure;
};

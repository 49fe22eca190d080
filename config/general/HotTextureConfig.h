#pragma once
// The catalogue of pictures that are downloaded when needed: digest and size of each picture's current file. The server
// can add to it.

#include "engine/core/OrderedMap.h"

struct HotImageConfig {
    std::string Digest;
    int32_t FileSize = -1;
};

class HotTextureConfig {
public:
    HotTextureConfig() = default;
    explicit HotTextureConfig(std::string_view file);  // throws BytesError
    std::string ToFile() const;

    const OrderedMap<std::string, HotImageConfig>& ImageName2Config() const { return mConfigByName; }
    const OrderedMap<std::string, std::string>& Digest2ImageName() const { return mNameByDigest; }
    int32_t Count() const { return static_cast<int32_t>(mConfigByName.Count()); }
    const HotImageConfig* TryGetHotImageConfig(std::string_view name) const { return mConfigByName.Find(name); }
    std::string GetHash(std::string_view name) const;  // empty for an unknown name
    int32_t GetFileSize(std::string_view name) const;  // -1 for an unknown name
    bool HasDigest(std::string_view digest) const { return mNameByDigest.Has(digest); }
    std::string GetHotImageIDByMD5(std::string_view digest) const { return mNameByDigest.Get(digest); }

    // The name's earlier digests still lead to it.
    void AddHashMapping(const std::string& name, const std::string& hash, int32_t fileLength);

private:
    OrderedMap<std::string, HotImageConfig> mConfigByName;
    OrderedMap<std::string, std::string> mNameByDigest;
};

#pragma once
// One way to read data that come as JSON or as objects of the game server. A missing key gives zero, an empty text or
// none. JSON must hold the right kind, a number for a number, and for a bool as well; server objects convert between
// kinds.

#include <memory>

#include "engine/data/JsonValue.h"
#include "net/data/SFSObject.h"

class IDataReader : public Counted {
public:
    virtual bool Contains(const std::string& key) const = 0;
    virtual int64_t EnsureGetLong(const std::string& key) const = 0;
    virtual int32_t EnsureGetInt(const std::string& key) const = 0;
    virtual bool EnsureGetBoolean(const std::string& key) const = 0;
    virtual double EnsureGetDouble(const std::string& key) const = 0;
    virtual float EnsureGetFloat(const std::string& key) const { return static_cast<float>(EnsureGetDouble(key)); }
    virtual std::string EnsureGetString(const std::string& key) const = 0;
    std::string GetString(const std::string& key) const { return EnsureGetString(key); }
    // A reader for each element; those that are no objects are read as empty ones. None without an array.
    using List = std::optional<RefList<IDataReader>>;
    virtual List GetArray(const std::string& key) const = 0;
    virtual Ref<IDataReader> GetObject(const std::string& key) const = 0;
    virtual std::vector<std::string> GetKeys() const = 0;
    virtual std::string ToString() const = 0;

    // Fills a text, a whole number or a property of one, and goes on with the next. A missing key keeps the field.
    template <class T>
    const IDataReader& Take(const std::string& key, T& field) const {
        if constexpr (SFSProperty<T>) {
            auto value = field.Value();
            Take(key, value);
            field.SetValue(std::move(value));
        } else if constexpr (std::is_same_v<T, std::string>) {
            if (Contains(key)) field = EnsureGetString(key);
        } else if (Contains(key)) {
            static_assert(!std::is_floating_point_v<T>, "it would be cut to a whole number: use EnsureGetFloat");
            field = static_cast<T>(sizeof(T) == 8 ? EnsureGetLong(key) : EnsureGetInt(key));
        }
        return *this;
    }
};

class JsonDataReaderProperty final : public IDataReader {
public:
    explicit JsonDataReaderProperty(JsonValue target) : target(std::make_shared<JsonValue>(std::move(target))) {}
    // A part of what another reader holds.
    explicit JsonDataReaderProperty(std::shared_ptr<const JsonValue> target) : target(std::move(target)) {}

    bool Contains(const std::string& key) const override { return target->Has(key); }
    int64_t EnsureGetLong(const std::string& key) const override { return (*target)[key].ToLong(); }
    int32_t EnsureGetInt(const std::string& key) const override { return (*target)[key].ToInt(); }
    bool EnsureGetBoolean(const std::string& key) const override { return EnsureGetInt(key) != 0; }
    double EnsureGetDouble(const std::string& key) const override { return (*target)[key].ToDouble(); }
    std::string EnsureGetString(const std::string& key) const override { return (*target)[key].ToText(); }
    List GetArray(const std::string& key) const override;
    Ref<IDataReader> GetObject(const std::string& key) const override;
    std::vector<std::string> GetKeys() const override { return target->Keys(); }
    std::string ToString() const override;

private:
    Ref<IDataReader> Part(const JsonValue& part) const;
    const std::shared_ptr<const JsonValue> target;
};

class SFSDataReaderProperty : public IDataReader {
public:
    explicit SFSDataReaderProperty(const SFSObject& target) : exists(target), target(exists ? target : SFSObject()) {}

    bool Contains(const std::string& key) const override { return target.ContainsKey(key); }
    int64_t EnsureGetLong(const std::string& key) const override { return target.EnsureGetLong(key); }
    int32_t EnsureGetInt(const std::string& key) const override { return target.EnsureGetInt(key); }
    bool EnsureGetBoolean(const std::string& key) const override { return target.EnsureGetBool(key); }
    float EnsureGetFloat(const std::string& key) const override { return target.EnsureGetFloat(key); }
    double EnsureGetDouble(const std::string& key) const override { return target.EnsureGetDouble(key); }
    std::string EnsureGetString(const std::string& key) const override { return target.EnsureGetUtfString(key); }
    List GetArray(const std::string& key) const override;  // throws for an element that is neither object nor null
    Ref<IDataReader> GetObject(const std::string& key) const override;
    std::vector<std::string> GetKeys() const override { return target.GetKeys(); }
    std::string ToString() const override { return exists ? target.ToJson() : ""; }

private:
    const bool exists;
    const SFSObject target;
};

// Only a test uses it so far.
class SFSDataReaderPropertyWithServerId final : public SFSDataReaderProperty {
public:
    SFSDataReaderPropertyWithServerId(int32_t serverId, const SFSObject& target)
        : SFSDataReaderProperty(target), ServerId(serverId) {}
    const int32_t ServerId;  // of the kingdom that the data came from
};

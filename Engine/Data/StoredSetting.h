#pragma once
#include "Engine/Describe/Value.h"
#include "Engine/Events/HandlerList.h"
#include "StoredSettings.h"

// Something that the player can set, which stays on this machine. Code uses the kind below; panels find it by its name.
class AnyStoredSetting {
public:
    const std::string& Name() const { return _name; }
    virtual const Type& Kind() const = 0;
    virtual Value Now() const = 0;
    virtual void Change(const Value& value) = 0;
    virtual void Apply() const = 0;  // does again what follows from it, as after a start

    HandlerList<> onChange;

    static AnyStoredSetting& Find(const std::string& name);  // fails with a sentence when there is none
    static void ApplyAll();

protected:
    explicit AnyStoredSetting(std::string name);
    ~AnyStoredSetting();

private:
    std::string _name;
};

// `static inline StoredSetting<float> Sensitivity{"Sensitivity", 0.5f};` reads like a
// float: the stored one, or 0.5 until there is one. What is assigned is on disk at once;
// then whoever uses it is told: first what is named here, then the handlers in `onChange`.
template <class T>
class StoredSetting final : public AnyStoredSetting {
public:
    using Use = void (*)(T value);

    StoredSetting(std::string name, T otherwise, Use use = nullptr)
        : AnyStoredSetting(std::move(name)), _otherwise(std::move(otherwise)), _use(use) {}
    StoredSetting(const StoredSetting&) = delete;

    operator T() const { return Get(); }
    T Get() const { return StoredSettings::Protected().Get(Name(), _otherwise); }
    void operator=(const T& value) {
        const bool isOther = Get() != value;
        if (isOther || !StoredSettings::Protected().Has(Name())) StoredSettings::Protected().Set(Name(), value);
        if (!isOther) return;
        Apply();
        onChange();
    }
    void Apply() const override {
        if (_use) _use(Get());
    }

    const Type& Kind() const override { return TypeOf<T>(); }
    Value Now() const override { return Get(); }
    void Change(const Value& value) override { *this = value.As<T>(); }

private:
    T _otherwise;
    Use _use;
};

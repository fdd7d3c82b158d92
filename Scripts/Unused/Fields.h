#pragma once
#include "Engine/Data/Json.h"
#include "Engine/Data/StoredSettings.h"
#include "PrefsControl.h"

namespace SynchronizationDb {
    // A value with a name, which can be kept in the stored settings and become a part of a JSON text.
    class Field {
    public:
        explicit Field(std::string name) : Name(std::move(name)) {}
        virtual ~Field() = default;
        const std::string Name;

        virtual void WriteTo(Json& node) const = 0;
        virtual void SetValue(const Json& node) = 0;
        virtual void GetFromPrefs() = 0;  // keeps the value when none is stored
        virtual void SetToPrefs() const = 0;
    };

    class FieldInt : public Field {
    public:
        using Field::Field;
        int value = 0;

        void WriteTo(Json& node) const override { node.SetWhole(value); }
        void SetValue(const Json& node) override {
            int64_t number = 0;
            if (node.ToWhole(number)) value = int(number);
        }
        void GetFromPrefs() override { value = StoredSettings::Protected().Get(Name, value); }
        void SetToPrefs() const override { StoredSettings::Protected().Set(Name, value); }
    };

    class FieldStr : public Field {
    public:
        using Field::Field;
        std::string value;

        void WriteTo(Json& node) const override { node.SetText(value); }
        void SetValue(const Json& node) override { value = node.Text(); }
        void GetFromPrefs() override { value = StoredSettings::Protected().Get(Name, value); }
        void SetToPrefs() const override { StoredSettings::Protected().Set(Name, value); }
    };

    // What adds to the player's power, and to which side of it.
    enum class PowerCategory { HP, WEAPON, ARMOR };
    class IFieldPowerable {
    public:
        virtual ~IFieldPowerable() = default;
        virtual int GetPower() const = 0;
        virtual PowerCategory GetCategory() const = 0;
    };

    class FieldLevel : public FieldInt, public IFieldPowerable {
    public:
        using FieldInt::FieldInt;
        int GetPower() const override { return PrefsControl::GetHPbyLevel(value); }
        PowerCategory GetCategory() const override { return PowerCategory::HP; }
    };
}

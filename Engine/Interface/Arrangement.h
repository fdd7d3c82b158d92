#pragma once
#include <functional>

#include "Engine/Objects/SceneObject.h"

enum class Sorting { None, Name, Own };
DESCRIBE_ENUM(Sorting, (None, Name, Own))

// Puts the children of its object in order when it is asked to. Enabling it
// lays them out once, before the frame is drawn; then it disables itself.
class Arrangement : public Component {
public:
    Sorting sorting = Sorting::None;
    std::function<bool(const SceneObject& a, const SceneObject& b)> isBefore;  // for Own

    std::vector<Ref<SceneObject>> ChildrenInOrder() const;
    virtual void LayOut() = 0;  // now
    void LayOutSoon() { SetEnabled(true); }

protected:
    virtual bool HasPlace(const SceneObject& child) const { return child.OwnActive(); }
    Vector2 Start() const;  // the upper left of the widget beside it, else its own place

private:
    void OnFirstRun() override { Run(); }
    void OnFrame() override { Run(); }
    void OnAfterUpdates() override { Run(); }
    void Run();

    DESCRIBE(Arrangement, (Component), (sorting, LayOut, LayOutSoon, ChildrenInOrder))
};

// Cells of one size, from the upper left on.
class Grid : public Arrangement {
public:
    Vector2 cell{100, 100};
    bool fillsColumns = false;  // goes down first, not to the right
    int most = 0;               // in a line, 0: any number

    void LayOut() override;

private:
    DESCRIBE(Grid, (Arrangement), (cell, fillsColumns, most))
};

// Rows of children of any size; each column is as wide as its widest one.
class Table : public Arrangement {
public:
    Vector2 padding;            // at each side of a child
    int columns = 1;            // 0: any number
    bool hidesInactive = true;  // else they get their place too

    void LayOut() override;

private:
    bool HasPlace(const SceneObject& child) const override { return !hidesInactive || child.OwnActive(); }

    DESCRIBE(Table, (Arrangement), (padding, columns, hidesInactive))
};

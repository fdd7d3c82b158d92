#pragma once
#include "Engine/Interface/Arrangement.h"
#include "Engine/Interface/Widget.h"

// A line of children that share the width of a container evenly. In panels `grow="1"` in a row does this by itself;
// it is for children that code makes.
class UITableFitter : public Table {
public:
    UITableFitter() { columns = 0; }

    void Reposition() { LayOut(); }
    void LayOut() override;

private:
    Ref<Widget> _container;  // none: the widget beside it
    std::vector<Ref<Widget>> _widgets;

    DESCRIBE(UITableFitter, (Table), (Reposition), (_container))
};

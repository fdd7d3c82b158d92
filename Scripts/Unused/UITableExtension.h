#pragma once
#include "Engine/Interface/Arrangement.h"
#include "Engine/Interface/Widget.h"

// Lets the children of the table beside it share the width of a container, anew whenever one of them comes or goes.
class UITableExtension : public Component {
public:
    void Reposition();
    void RepositionInScene();

    // How many children are switched on, and each of them as wide as its share less the gap.
    static int CountActive(const SceneObject& table);
    static void ShareWidth(const SceneObject& table, const Widget& container, int gap = 0);

private:
    Ref<Widget> _container;
    Ref<Table> _table;
    int _lastActiveChilds = 0;

    void OnCreated() override { _table = Object()->Get<Table>(); }
    void OnFrame() override;

    DESCRIBE(UITableExtension, (Component), (Reposition, RepositionInScene), (_container))
};

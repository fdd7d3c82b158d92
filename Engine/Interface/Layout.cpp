/*
 * Gives widgets their sizes and places in two passes. Wanted asks from below: a widget's size
 * comes from its contents or, through WantedOf, from the children in its stack. Arrange then goes
 * downwards: it stores the size and hands each child to Place, or to Put if it stands in line in a
 * stack, and both lead back to Arrange. Both passes share WidthsOf, so a row is measured with the
 * same rules by which it is laid out. A wanted height of -1 means "as high as there is room", and
 * each caller has to settle it.
 */
#include "Layout.h"

#include <algorithm>
#include <span>

#include "Label.h"
#include "Sprite.h"
#include "Stack.h"

namespace {
    bool IsHeld(const Widget& widget) {
        return widget.left.held || widget.right.held || widget.top.held || widget.bottom.held;
    }

    // The children of a row, in lines of at most `wrap`.
    std::vector<std::span<Widget* const>> Rows(const std::vector<Widget*>& inLine, int wrap) {
        // Without wrap all stand in one row. Five children with a wrap of 2 make rows of 2, 2 and
        // 1.
        const size_t most = wrap > 0 ? size_t(wrap) : std::max<size_t>(1, inLine.size());
        std::vector<std::span<Widget* const>> rows;
        for (size_t from = 0; from < inLine.size(); from += most)
            rows.push_back(std::span(inLine).subspan(from, std::min(most, inLine.size() - from)));
        return rows;
    }

    // Where an anchor holds, seen from the middle of the widget above.
    float Side(const Widget* above, Vector2 room, const Anchor& anchor, bool across) {
        float from = across ? -room.x / 2 : -room.y / 2, size = across ? room.x : room.y;
        if (anchor.target) {
            const Ref<Widget> target = anchor.target->Get<Widget>();
            const Vector3 there = anchor.target->Position(), here = above ? above->Object()->ToLocal(there) : there;
            // A target without a widget counts as a point: its size is 0, so relative has no
            // effect.
            size = !target ? 0 : across ? target->LocalSize().x : target->LocalSize().y;
            from = (across ? here.x : here.y) - size / 2;
        }
        // In a room 400 wide, relative 1 and offset -20 give -200 + 400 - 20 = 180, which is 20
        // inside the right edge.
        return from + anchor.relative * size + anchor.offset;
    }
}

bool Layout::HasTarget(const Widget& widget) {
    return widget.left.target || widget.right.target || widget.top.target || widget.bottom.target;
}

Vector2 Layout::Wanted(const Widget& widget, float room) {
    for (const Widget::Wanted& known : widget._wanted)
        if (known.room == room) return known.size;

    using enum Length::Kind;
    const Length &width = widget._width, &height = widget._height;
    // A share of unlimited room would be no size at all, so there the widget is measured by its
    // contents.
    const bool fixed = width.kind == Fixed || (width.kind == Share && room != Unlimited);
    float own = room;
    if (width.kind == AtMost) own = std::min(room, width.value);
    if (fixed) own = width.kind == Fixed ? width.value : width.value * room;
    Vector2 size = widget._stack ? WantedOf(*widget._stack, widget, own) : widget.Contents(own);
    if (fixed) size.x = own;
    // In unlimited room it asks for nothing, so that it does not widen the stack that is being
    // measured.
    if (width.kind == Fill) size.x = room == Unlimited ? 0 : room;
    if (width.kind == AtLeast) size.x = std::max(size.x, width.value);
    if (width.kind == AtMost) size.x = std::min(size.x, width.value);
    if (height.kind == Fixed) size.y = height.value;
    // Not a size but the mark for filling. Place and ArrangeRow turn it into the height they have;
    // columns count it as 0.
    if (height.kind == Fill) size.y = -1;
    if (height.kind == AtLeast) size.y = std::max(size.y, height.value);
    if (height.kind == AtMost) size.y = std::min(size.y, height.value);

    // Two answers are kept because a row asks each child twice, in unlimited room and in its final
    // width. With a single one they would push each other out, and nested rows would be measured
    // again and again.
    widget._wanted[1] = widget._wanted[0];
    widget._wanted[0] = {room, size};
    return size;
}

static std::vector<Widget*> InLine(const std::vector<Widget*>& inside) {
    std::vector<Widget*> inLine;
    std::ranges::copy_if(inside, std::back_inserter(inLine), [](const Widget* one) { return !IsHeld(*one); });
    return inLine;
}

// What is left over goes to those that grow, in equal parts. What is missing is taken from them and from texts, in
// proportion; else from all but icons.
static std::vector<float> ShareOut(
    std::span<Widget* const> row, std::vector<float> widths, float width, const auto& isFixed) {
    // Negative when the widths need more than there is.
    float rest = width;
    for (const float one : widths) rest -= one;
    const auto find = [&](const auto& able) {
        float total = 0;
        int count = 0;
        for (size_t i = 0; i < row.size(); i++) {
            if (!able(*row[i])) continue;
            total += widths[i];
            count++;
        }
        // False means that nobody could take the rest, so that the caller may try others. The
        // check of the total also keeps the division below from dividing by zero.
        if (!count || (rest < 0 && total <= 0)) return false;
        for (size_t i = 0; i < row.size(); i++) {
            if (!able(*row[i])) continue;
            // A lack of 30 takes 20 and 10 from widths of 100 and 50, while 30 left over give each
            // 15.
            const float part = rest < 0 ? rest * widths[i] / total : rest / float(count);
            widths[i] = std::max(0.f, widths[i] + part);
        }
        return true;
    };
    const auto grows = [](const Widget& one) { return one.grow > 0; };
    const auto givesWay = [&](const Widget& one) {
        return !isFixed(one) && (grows(one) || dynamic_cast<const Label*>(&one));
    };
    // A sprite whose object has a stack is the ground for its contents, not an icon, and may be
    // squeezed.
    const auto isNoIcon = [&](const Widget& one) {
        return !isFixed(one) && (one.Object()->Get<Stack>() || !dynamic_cast<const Sprite*>(&one));
    };
    // If neither growing widgets nor texts can give way, up to half a unit too much is left as it
    // is.
    if (rest >= 0) find(grows);
    else if (!find(givesWay) && rest < -0.5f) find(isNoIcon);
    return widths;
}

std::vector<float> Layout::WidthsOf(std::span<Widget* const> row, float gap, float room) {
    std::vector<float> widths;
    for (const Widget* child : row) widths.push_back(Wanted(*child, Unlimited).x);
    if (room == Unlimited) return widths;
    // Every kind but Natural counts as fixed when room is missing, AtMost and AtLeast too. What is
    // left over can still go to them if they grow.
    const auto isFixed = [](const Widget& one) { return one._width.kind != Length::Kind::Natural; };
    return ShareOut(row, widths, room - gap * float(row.size() - 1), isFixed);
}

Vector2 Layout::WantedOf(const Stack& stack, const Widget& widget, float room) {
    const Padding around = stack.Around();
    const float inner = room == Unlimited ? room : room - around.left - around.right;
    const std::vector<Widget*> inLine = InLine(widget._inside);
    // Starts one gap below zero because each line adds a gap: three lines of 20 with a gap of 5
    // make -5 + 75 = 70. With no lines it stays negative, hence the max at the end.
    Vector2 all{0, -stack.gap};
    const auto addLine = [&](float width, float height) { all = {std::max(all.x, width), all.y + height + stack.gap}; };
    if (stack.direction == Direction::Column) {
        for (const Widget* child : inLine) {
            const Vector2 one = Wanted(*child, inner);
            addLine(one.x, std::max(0.f, one.y));
        }
    } else {
        for (const auto& row : Rows(inLine, stack.wrap)) {
            const std::vector<float> widths = WidthsOf(row, stack.gap, inner);
            float wide = -stack.gap, high = 0;
            for (size_t i = 0; i < row.size(); i++) {
                // The wish is for the unsqueezed width, but the height below is taken at the
                // shared-out width, where texts may have wrapped.
                wide += Wanted(*row[i], Unlimited).x + stack.gap;
                high = std::max(high, Wanted(*row[i], inner == Unlimited ? inner : widths[i]).y);
            }
            addLine(wide, high);
        }
    }
    return {all.x + around.left + around.right, std::max(0.f, all.y) + around.top + around.bottom};
}

// Stands in the middle of the room, unless its sides are held.
void Layout::Place(Widget& widget, Vector2 room) {
    // Only these kinds stretch between two held sides; a fixed, shared or limited length keeps its
    // own.
    const auto natural = [](const Length& length) {
        return length.kind == Length::Kind::Natural || length.kind == Length::Kind::Fill;
    };
    const auto side = [&](const Anchor& anchor, bool across) { return Side(widget._above, room, anchor, across); };
    const float left = widget.left.held ? side(widget.left, true) : -room.x / 2;
    const float right = widget.right.held ? side(widget.right, true) : room.x / 2;
    const float bottom = widget.bottom.held ? side(widget.bottom, false) : -room.y / 2;
    const float top = widget.top.held ? side(widget.top, false) : room.y / 2;

    // The room offered is what lies between the sides, not the whole room, so a text held left and
    // right wraps there.
    Vector2 size = Wanted(widget, std::max(0.f, right - left));
    if (widget.left.held && widget.right.held && natural(widget._width)) size.x = right - left;
    if (size.y < 0 || (widget.bottom.held && widget.top.held && natural(widget._height))) size.y = top - bottom;
    size = {std::max(0.f, size.x), std::max(0.f, size.y)};

    // A widget that is held nowhere keeps the position of its object and only gets a size.
    if (IsHeld(widget)) {
        // If both sides are held, left and top decide. A direction in which nothing is held is
        // centered.
        const float x = widget.left.held ? left + size.x / 2 : widget.right.held ? right - size.x / 2 : 0;
        const float y = widget.top.held ? top - size.y / 2 : widget.bottom.held ? bottom + size.y / 2 : 0;
        MoveTo(widget, {x, y});
    }
    Arrange(widget, size);
}

// What code moves stays there until the widget gets another place from here.
void Layout::MoveTo(Widget& widget, Vector2 middle) {
    const Vector2 place = middle + widget.shift;
    // The slide is not compared, so a change of it alone moves nothing here.
    if (widget._placed && place == widget._place) return;
    widget._placed = true;
    widget._place = place;
    SceneObject& object = *widget.Object();
    Vector3 local{place.x + widget._slide.x, place.y + widget._slide.y, object.LocalPosition().z};
    // Plain objects may stand between the two widgets. The place is meant in the space of the
    // widget above, so it goes through the world into that of the direct parent.
    if (const Ref<SceneObject> parent = object.Parent(); widget._above && parent != widget._above->Object())
        local = parent->ToLocal(widget._above->Object()->ToWorld(local));
    object.SetLocalPosition(local);
}

// The corner is seen from the upper left of the widget above, downwards.
void Layout::Put(Widget& child, Vector2 corner, Vector2 size) {
    const Vector2 above = child._above->_size;
    // From a corner with y down to a middle with y up: in a widget of 200 by 100, a child of 40 by
    // 20 at corner 10, 10 comes to -70, 30.
    MoveTo(child, {corner.x + size.x / 2 - above.x / 2, above.y / 2 - corner.y - size.y / 2});
    Arrange(child, size);
}

void Layout::Arrange(Widget& widget, Vector2 size) {
    // With an equal size the whole branch below is skipped, so a change further down gets through
    // only if _arranged is false here.
    if (widget._arranged && widget._size.x == size.x && widget._size.y == size.y) return;
    widget._arranged = true;
    if (widget._size.x != size.x || widget._size.y != size.y) {
        widget._size = size;
        widget._drawn = false;
        widget.OnResized();
    }

    if (!widget._stack) {
        for (Widget* child : widget._inside) Place(*child, size);
        return;
    }
    // Held children leave the line: they get the whole size, without the stack's padding, and take
    // no room from the others.
    for (Widget* child : widget._inside)
        if (IsHeld(*child)) Place(*child, size);
    const std::vector<Widget*> inLine = InLine(widget._inside);
    if (widget._stack->direction == Direction::Column) ArrangeColumn(widget, inLine);
    else ArrangeRow(widget, inLine);
}

void Layout::ArrangeColumn(Widget& widget, const std::vector<Widget*>& inLine) {
    const Stack& stack = *widget._stack;
    const Padding around = stack.Around();
    const float width = widget._size.x - around.left - around.right;
    const float height = widget._size.y - around.top - around.bottom;
    float all = -stack.gap;
    for (const Widget* child : inLine) all += std::max(0.f, Wanted(*child, width).y) + stack.gap;

    // An align of 0 begins at the top and 1 ends at the bottom. With 100 high, 60 used and 0.5,
    // the first child starts 20 below the padding.
    float y = around.top + (height - all) * stack.align.y;
    for (Widget* child : inLine) {
        // A child never gets wider than the column, even if it wants to be.
        const Vector2 wanted = Wanted(*child, width), size{std::min(wanted.x, width), std::max(0.f, wanted.y)};
        Put(*child, {around.left + (width - size.x) * stack.align.x, y}, size);
        y += size.y + stack.gap;
    }
}

void Layout::ArrangeRow(Widget& widget, const std::vector<Widget*>& inLine) {
    const Stack& stack = *widget._stack;
    const Padding around = stack.Around();
    const float width = widget._size.x - around.left - around.right;
    const float height = widget._size.y - around.top - around.bottom;
    float y = around.top;
    for (const auto& row : Rows(inLine, stack.wrap)) {
        const std::vector<float> widths = WidthsOf(row, stack.gap, width);
        float all = stack.gap * float(row.size() - 1), tall = 0;
        for (size_t i = 0; i < row.size(); i++) {
            all += widths[i];
            tall = std::max(tall, Wanted(*row[i], widths[i]).y);
        }

        // A single row has the whole height to align in. Wrapped rows are only as high as their
        // tallest child, so that the next fits below.
        const float band = stack.wrap ? tall : height;
        float x = around.left + (width - all) * stack.align.x;
        for (size_t i = 0; i < row.size(); i++) {
            // A child that fills takes the height of the band; one that is 30 high in a band of 50
            // with an align of 0.5 stands 10 lower.
            const float wanted = Wanted(*row[i], widths[i]).y, high = wanted < 0 ? band : wanted;
            Put(*row[i], {x, y + (band - high) * stack.align.y}, {widths[i], high});
            x += widths[i] + stack.gap;
        }
        y += tall + stack.gap;
    }
}

#pragma once

#include <optional>
#include <span>

#include "core/NEvent.h"
#include "gui/core/NSystemEvent.h"
#include "gui/draw/NColor.h"
#include "gui/draw/NStdColor.h"
#include "gui/draw/NStdCursor.h"
#include "gui/graphs/NGraphMapping.h"

class NAxisRenderer;
class NDrawer;
class NGraphEditor;
class NXMLItem;

/** A layer of a graph editor: a curve, a line, points that can be moved. It may go before the editor does. */
class NGraph : public NEventTarget {
public:
    NGraph() = default;
    ~NGraph() override;

    NGraph(const NGraph&) = delete;
    NGraph& operator=(const NGraph&) = delete;

    bool isVisible = true;
    bool isEnabled = true;  // answers to the mouse and to keys
    bool isOnTop = false;   // is painted above all graphs without this option
    bool isLive = false;    // changes often; set before AddGraph, see NGraphEditor::InvalidateLiveGraphs
    NStdColor color = NStdColor::Shape;
    std::optional<NColor> ownColor = {};  // instead of the style's
    double opacity = 1;
    std::optional<NColor> hintColor = {};  // colour of the hint's text, on a ground that suits it

    /** The values at the ends of the editor's axes. */
    virtual NGraphRange GetRange() const { return {}; }
    /** The marks that it needs on an axis instead of the editor's own, or null. */
    virtual const NAxisRenderer* GetScale(NAxis) const { return nullptr; }

    // Pixels are those of the editor.
    virtual void Paint(NDrawer& drawer) = 0;
    /** What stands beside the pointer, as while something is dragged. */
    virtual NString GetHint() const { return {}; }
    /** True when it has used the event. While it is dragged, its moves and buttons do not come here. */
    virtual bool ProcessEvent(const NSystemEvent&) { return false; }
    /** A press or a double-click that it has not used may begin a drag: then it answers true. */
    virtual bool BeginDrag(const NSystemEvent&) { return false; }
    /** The mouse has moved, maybe far out of the editor. */
    virtual void Drag(const NSystemEvent&) {}
    /** The button has come up, or the mouse was taken away. */
    virtual void EndDrag() {}
    virtual std::optional<NStdCursor> GetCursor(NPoint) const { return {}; }
    /** How it is used, in rich text. */
    virtual std::span<const NString> GetHelpItems() const { return {}; }

    /** False when there is nothing to save. */
    virtual bool SaveState(NXMLItem&) const { return false; }
    virtual void LoadState(const NXMLItem&) {}

protected:
    /** The one that shows it. */
    NGraphEditor& GetEditor() const { return *editor_; }
    /** In its own values. */
    NGraphMapping GetMapping() const;
    NColor GetColor(const NDrawer& drawer) const;

private:
    friend class NGraphEditor;
    NGraphEditor* editor_ = nullptr;
};

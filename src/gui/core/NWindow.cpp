#include "gui/core/NWindow.h"

#include "core/NTranslate.h"
#include "gui/core/NStyle.h"
#include "gui/core/NWindows.h"
#include "gui/draw/NAlphaMask.h"
#include "gui/draw/NDrawer.h"
#include "platform/Waiting.h"

NWindow::NWindow(NControl* owner, NString name, NString title, NWindowKind kind, NPoint position,
                 NSize clientSize)
    : NControl(std::move(name), *this) {
    isTabStop = false;
    if (owner) style_ = owner->GetWindow().style_;
    SetControlType(NControlType::Window);
    captionType_ = NCaptionType::Large;
    caption_ = std::move(title);
    position_ = position;
    size_ = wantedSize_ = GetStyle().GetSizeForClient(*this, clientSize) | NSize{1, 1};
    const auto systemKind =
        kind == NWindowKind::Tool ? NSystemWindow::Kind::Tool : NSystemWindow::Kind::Normal;
    systemWindow_ =
        std::make_unique<NSystemWindow>(systemKind, NRect::Of(position_, size_),
                                        [this](const NWindowEvent& event) { return HandleEvent(event); });
    ShowTitle();
    NWindows::Get().Add(*this);
    SetOwnerWindow(owner);
}

NWindow::~NWindow() {
    while (!ownedWindows_.IsEmpty()) {
        NWindow& window = *ownedWindows_[0];
        window.SetOwnerWindow(nullptr);
        window.CancelWindow();  // some are deleted then
    }
    HideWindow();
    Clear();
    SetOwnerWindow(nullptr);
    NWindows::Get().Remove(*this);
    systemWindow_->Hide();  // whose events still find the window whole
}

void NWindow::ShowBeside() {
    ShowWindow();
    ActivateWindow();
}

void NWindow::Show(std::optional<NControl*> owner) { Open(owner, false); }

NModalValue NWindow::ShowModal(std::optional<NControl*> owner) {
    const std::weak_ptr life = life_;
    Open(owner, true);
    if (modalResult_ == NModalValue::None) WaitForDialog(systemWindow_->Id());
    if (life.expired()) return NModalValue::Cancel;
    if (modalResult_ == NModalValue::None) modalResult_ = NModalValue::Cancel;  // its editor is about to go
    Hide();
    return modalResult_;
}

void NWindow::Open(std::optional<NControl*> owner, bool isModal) {
    if (owner) SetOwnerWindow(*owner);
    isDialog_ = true;
    isModal_ = isModal;
    modalResult_ = NModalValue::None;
    systemWindow_->KeepFocus(closesOnDeactivation);
    const bool closes = std::exchange(closesOnDeactivation, false);  // not by what happens while it is shown
    ShowWindow();
    ActivateWindow();
    closesOnDeactivation = closes;
}

void NWindow::CloseWindow(NModalValue result) {
    if (isDialog_ && isModal_) return EndModal(result);
    modalResult_ = result;
    HideWindow();
}

/** Only the first result counts. */
void NWindow::EndModal(NModalValue result) {
    if (modalResult_ != NModalValue::None) return;
    modalResult_ = result;
    EndDialog(systemWindow_->Id());
}

void NWindow::CancelWindow() {
    for (int index = 0; index < ownedWindows_.Count(); ++index) {
        NWindow& owned = *ownedWindows_[index];
        if (owned.isDialog_)
            owned.CancelWindow();
        else
            owned.HideWindow();  // what was done there is not cancelled
    }
    CloseWindow(NModalValue::Cancel);
}

void NWindow::RequestClose() {
    if (OnCloseRequest()) CancelWindow();
}

bool NWindow::OnCloseRequest() {
    const auto& ask = NWindows::Get().askQuestion;
    if (!asksBeforeClosing || !ask) return true;
    return ask(*this, NTranslate("Are you sure you want to close the application?"));
}

void NWindow::ShowWindow() {
    if (!isDialog_) modalResult_ = NModalValue::None;
    isShown_ = isVisible_ = true;
    isPrepared_ = false;
    const NRect place = systemWindow_->GetPlace();
    position_ = place.TopLeft();
    TakeSystemSize(place.Size());
    PrepareWindowForShow();
    if (!focusedControl_) MoveFocusAway();
    systemWindow_->WantArrows(false);  // until the user chooses a control
    UpdateFileDrops();
    if (isMenu) systemWindow_->MakeMenu();
    LimitSystemSize(GetSize());
    systemWindow_->Show();
    for (int index = 0; index < ownedWindows_.Count(); ++index)
        if (ownedWindows_[index]->isShown_ && !ownedWindows_[index]->isMenu)
            ownedWindows_[index]->ShowWindow();
}

void NWindow::HideWindow() {
    for (int index = 0; index < ownedWindows_.Count(); ++index) ownedWindows_[index]->HideWindow();
    if (!isShown_) return;
    Hide();
    OnHidden();
}

/** The owner gets the focus, unless the user has turned to another window. */
void NWindow::Hide() {
    const bool hadFocus = hasKeyboardFocus_;
    HideAndSaveState();
    isShown_ = false;
    if (owner_ && hadFocus) owner_->ActivateWindow();
}

void NWindow::HideAndSaveState() {
    const bool isWaitedFor = std::exchange(isDialog_, false) && isModal_;
    const bool isConfirmed = modalResult_ == NModalValue::None || modalResult_ == NModalValue::Ok;
    const bool wasOpen = hasLoadedState_;  // otherwise it does not know yet what the file says
    if (savesStateFile && wasOpen && (isConfirmed || !savesOnlyWhenConfirmed)) SaveStateFile();
    for (NWindow* window : ownedWindows_) window->HideAndSaveState();
    ReleaseMouse();
    systemWindow_->Hide();
    const bool isSubmenu = isMenu && owner_ && owner_->isMenu;
    if (!isSubmenu) NWindows::Get().DropClicksForNow();
    isVisible_ = false;
    NotifyHidden();
    if (isWaitedFor) EndModal(NModalValue::Cancel);
}

void NWindow::OnHidden() { OnClose.Call({.source = this}); }

bool NWindow::IsWindowVisible() const { return systemWindow_->IsVisible(); }

void NWindow::ActivateWindow() {
    NWindow* const blocker = GetModalBlocker();
    NWindows::Get().GetWindowSystem().ReleaseMouse();
    (blocker ? blocker : this)->systemWindow_->TakeFocus();
}

void NWindow::PrepareWindowForShow() {
    isPrepared_ = false;
    if (savesStateFile && !std::exchange(hasLoadedState_, true)) LoadStateFile();
    if (isCollapsed_) collapsedSize_ = GetStyle().GetCollapsedSize(*this);
    if (std::exchange(adaptsChildrenSizes, false)) AdaptSizes();
    if (autodetectsMinimalSize && !std::exchange(hasLayout_, true)) {
        ApplyStandardSizes();
        LayoutChildren();
        FitInto(movesToScreenCenter && !hasLoadedPlacement_ && owner_ ? owner_->GetWorkArea()
                                                                      : GetWorkArea());
        isResizable = GetLayoutFlags();
    }
    isPrepared_ = true;
    TakeShape();
    UpdateVisibleRectangles();
    if (std::exchange(movesToScreenCenter, false) && !hasLoadedPlacement_) MoveToScreenCenter();
    Invalidate();
    UpdateCursor();
}

void NWindow::TakeShape() {
    if (backgroundBitmap_) return;
    const NAlphaMask shape = GetStyle().GetWindowShape(*this);
    const bool wasShaped = std::exchange(isShaped_, !shape.IsEmpty());
    constexpr std::uint8_t leastCovered = 100;
    if (isShaped_ || wasShaped) systemWindow_->SetShape(shape.GetCoveredParts(leastCovered));
}

void NWindow::UpdateFileDrops() {
    if (std::exchange(takesDrops_, acceptsFiles) != acceptsFiles) systemWindow_->AcceptFiles(acceptsFiles);
}

void NWindow::UpdateLayout() {
    if (isPrepared_) PrepareWindowForShow();
}

void NWindow::SetOwnerWindow(NControl* owner) {
    NWindow* const window = owner ? &owner->GetWindow() : nullptr;
    if (window == owner_) return;
    if (owner_) owner_->ownedWindows_.Remove(this);
    owner_ = window;
    systemWindow_->SetOwner(owner_ ? owner_->systemWindow_->Id() : NWindowId::None);
    if (!owner_) return;
    owner_->ownedWindows_.Add(this);
    SetStyle(owner_->style_);
}

/** A window that it owns, or that one of those owns, and that waits for the user. */
NWindow* NWindow::FindShownOwnedWindow() const {
    for (NWindow* window : ownedWindows_) {
        if (window->isDialog_ && window->IsShownRecursive()) return window;
        if (NWindow* const inside = window->FindShownOwnedWindow()) return inside;
    }
    return nullptr;
}

NWindow* NWindow::FindTopShownOwnedWindow() const {
    NWindow* top = FindShownOwnedWindow();
    while (NWindow* const next = top ? top->FindShownOwnedWindow() : nullptr) top = next;
    return top;
}

NWindow* NWindow::GetModalBlocker() const {
    const NWindow* root = this;
    while (!root->isDialog_ && root->owner_) root = root->owner_;
    return root->FindTopShownOwnedWindow();
}

void NWindow::SetStyle(NStyle* style) {
    if (style == style_) return;
    ForEach([](NControl& control) { control.ReleaseStyleData(); });
    style_ = style;
    InvalidateStyleLayout();
}

void NWindow::InvalidateStyleLayout() {
    hasLayout_ = false;
    UpdateLayout();
}

void NWindow::SetBackgroundBitmap(const NBitmap* bitmap) {
    backgroundBitmap_ = bitmap;
    Invalidate();
}

void NWindow::PaintBackground(NDrawer& drawer) {
    if (!backgroundBitmap_) return NControl::PaintBackground(drawer);
    drawer.BitBlt(backgroundBitmap_->GetRect(), *backgroundBitmap_, {}, 255, NColorOp::Copy);
}

void NWindow::ShowTitle() { systemWindow_->SetTitle(caption_); }

void NWindow::Paint() {
    if (picture_.GetSize() != GetSize()) {
        picture_.Create(GetSize());
        MarkDirty(NRect::Of(GetSize()));
    }
    CollectPaintRectangles({});
    PaintTree();
}

NBitmap NWindow::CaptureImage() {
    Invalidate();
    UpdateWindowNow();
    NBitmap image = picture_;
    for (NColor& pixel : image.GetPixels()) pixel.alpha = 255;
    return image;
}

void NWindow::ShowHelp(NControl& control) {
    if (const auto& showHelp = NWindows::Get().showHelp) showHelp(control);
}

void NWindow::SetFocusedControl(NControl* control) {
    focusedControl_ = control;
    systemWindow_->WantKeys(control && control->wantsKeys);
    systemWindow_->WantArrows(control && control->usesArrows);
}

bool NWindow::FinishWindowEvent(const NSystemEvent& event, bool isUsed) {
    if (!isUsed) isUsed = OnUnhandledEvent(event);
    for (int index = 0; !isUsed && index < eventHooks_.Count(); ++index) {
        isUsed = eventHooks_[index]->OnUnhandledEvent(event);
    }
    if (!answersF1 || !event.IsKeyDown(NKey::F1)) return isUsed;
    ShowHelp(FindControlAt(event.position));
    return true;
}

bool NWindow::OwnsWindowOf(const NControl* control) const {
    const NWindow* window = control ? &control->window_ : nullptr;
    while (window && window != this) window = window->owner_;
    return window != nullptr;
}

bool NWindow::ProcessEvent(const NSystemEvent& event) {
    if (event.type != NSystemEvent::Focus) return NControl::ProcessEvent(event);
    hasKeyboardFocus_ = event.isGained;
    if (event.isGained) {
        UpdateCursor();
    } else if (closesOnDeactivation && isDialog_ && !FindTopShownOwnedWindow() &&
               !OwnsWindowOf(event.newWindow)) {
        CloseWindow(NModalValue::Cancel);
    }
    return false;
}

bool NWindow::PreviewEvent(const NSystemEvent& event) {
    if (!drag_) return NControl::PreviewEvent(event);
    if (event.type == NSystemEvent::MouseMove) ContinueDrag();
    if (event.type == NSystemEvent::LeftUp) EndDrag();
    return event.type == NSystemEvent::MouseMove || event.type == NSystemEvent::LeftUp;
}

/** A press that nobody uses takes hold of an edge, or of the whole window. */
bool NWindow::OnUnhandledEvent(const NSystemEvent& event) {
    if (event.type != NSystemEvent::LeftDown) return false;
    const int edges = HitTestBorder(event.position);
    const bool canMove =
        !isEmbedded_ && (!movesByCaptionOnly || GetStyle().IsPointInCaption(*this, event.position));
    if (edges == 0 && !canMove) return false;
    BeginDrag(edges, event.position);
    return true;
}

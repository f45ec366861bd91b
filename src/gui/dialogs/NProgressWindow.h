#pragma once

#include <vector>

#include "gui/core/NWindow.h"

class NButton;
class NProgressBar;
class NStatic;

/**
 * Shows how far a long task on the GUI thread has come, and lets the user cancel it.
 *
 *     NProgressWindow progress(&editor, NTranslate("Analysing..."));
 *     progress.SetStep(file.name, 0, blockCount);
 *     progress.Show();
 *     for (const Block& block : file.blocks) {
 *         Analyse(block);
 *         progress.AddProgress(1);
 *     }
 *
 * A row of its own can show the way through each step of the row before it. Each report keeps the windows
 * alive, and throws when the user has cancelled.
 */
class NProgressWindow : public NWindow {
public:
    static constexpr int mostRows = 4;

    /** Without a title it asks to wait. */
    explicit NProgressWindow(NControl* owner, NString title = {}, bool isCancellable = true,
                             int rowCount = 1);
    ~NProgressWindow() override { HideWindow(); }

    /** Shows so many rows, from 1 to 4. */
    void SetBarCount(int count);
    /** Begins a task that goes from one number to another. */
    void SetStep(NContentDataRef info, double minimum, double maximum, double value, int row = 0);
    void SetStep(NContentDataRef info, double minimum, double maximum, int row = 0) {
        SetStep(std::move(info), minimum, maximum, minimum, row);
    }
    void SetInfoText(NContentDataRef info, int row = 0);
    void SetProgress(double value, int row = 0);
    void AddProgress(double difference, int row = 0);

    /** Stands beside the times. */
    void SetCustomStatistics(const NString& text);
    /** Counts the time from now on. */
    void ResetStartTime();

protected:
    [[noreturn]] static void ThrowCancelled();
    /** Lets the windows paint, and the user cancel. */
    virtual void KeepWindowsAlive();
    /** Time goes on without reports, too. */
    void Refresh() override { UpdateStatistics(); }

private:
    struct Row {
        NStatic& info;
        NProgressBar& bar;
        double minimum = 0;
        double maximum = 1;
        double value = 0;
    };
    void AddCancelButton(bool isVisible);
    void AddStatistics();
    void AddRows();

    void AskToCancel();
    void CheckCancelled() const;
    void RestartRowsAfter(int row);
    void Update();
    void UpdateBars();
    void UpdateStatistics();

    std::vector<Row> rows_;
    int rowCount_ = 1;  // that are shown
    NStatic* statistics_ = nullptr;
    NStatic* customStatistics_ = nullptr;
    std::int64_t startMs_ = 0;
    std::int64_t lastRefreshMs_ = 0;
    bool isCancelled_ = false;
};

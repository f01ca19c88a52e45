/*
 * Checks the dialogs, notices, toasts and the waiting screen as a player meets them. Most tests
 * open a screen through Screens or the static method of its class, press widgets with Press and
 * compare what the callbacks added to m_answers. Frames must run between opening a screen and
 * using it, except where a test is about a screen that is closed or replaced before its first
 * frame.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public sealed class MessageBoxTests : ScreenTest
{
    /// <summary>
    /// Collects callback results in the order of the calls, so a missing, doubled or misplaced call
    /// shows up. The test framework creates a new instance per test, which means it starts empty.
    /// </summary>
    private readonly List<string> m_answers = [];

    /// <summary>
    /// Button numbers start at 1, and 0 stands for the escape key. Escape answers a plain OK box
    /// with 1, but a box with three choices with 3, its cancel button.
    /// </summary>
    [Theory]
    [InlineData(MessageBoxMode.OK, 0, "1")]
    [InlineData(MessageBoxMode.OK_NO_CANCEL, 0, "3")]
    [InlineData(MessageBoxMode.OK_NO_CANCEL, 2, "2")]
    [InlineData(MessageBoxMode.CUSTOM, 1, "1")]
    [InlineData(MessageBoxMode.CUSTOM_CLOSE, 0, "")]
    [InlineData(MessageBoxMode.CUSTOM_CLOSE, 2, "2")]
    public void The_callback_receives_the_pressed_button_or_the_default_one(MessageBoxMode mode, int buttonNumber,
        string answer)
    {
        Screens.ShowMessageBox("Sure?", mode, ["a", "b", "c"], parameters =>
            m_answers.Add(parameters.GetString("btnIndex")));
        RunFrames();
        var box = Screens.FindUI("MessageBox")!;
        // The listener's click handler is called directly, without a pointer, so the position of
        // the button plays no part here.
        if (buttonNumber > 0)
            EventListener.GetOrAdd(box.Need("btnList").Children[buttonNumber - 1]).Click!(box);
        else
            box.Need<XUI>().OnEscape();
        RunFrames();
        Assert.Equal(answer, string.Join(",", m_answers));
        Assert.False(Screens.IsUIActive("MessageBox"));
    }

    [Fact]
    public void A_second_dialog_replaces_the_first()
    {
        Screens.ShowOKCancelMessageBox("First?", () => m_answers.Add("first"), () => m_answers.Add("not first"));
        RunFrames();
        Screens.ShowOKCancelMessageBox(new string('x', 1500), () => m_answers.Add("second"),
            () => m_answers.Add("not second"));
        RunFrames();
        var box = Screens.FindUI("MessageBox")!;
        // The text of 1500 characters is cut to 1024.
        Assert.Equal(1024, box.Need("Message").Need<Label>().Text.Length);
        Screens.CloseUI("MessageBox");
        // Closing without a press counts as a refusal. The first dialog had already been shown
        // when it was replaced, and neither of its callbacks runs.
        Assert.Equal(["not second"], m_answers);
    }

    [Fact]
    public void An_answer_can_open_the_next_dialog()
    {
        // The second dialog uses the same screen and is opened while the first is still answering.
        // Closing the first must not take the second with it.
        Screens.ShowOKMessageBox("First", () => Screens.ShowOKMessageBox("Second", () => m_answers.Add("second")));
        Press("MessageBox", "btnList btnList");
        Assert.Equal(["second"], m_answers);
    }

    /// <summary>
    /// No frame runs between the two dialogs. With "replace" nothing closes the first one
    /// explicitly, so opening the second has to do it.
    /// </summary>
    [Theory]
    [InlineData("MessageBox", "hide")]
    [InlineData("MessageBox", "reset")]
    [InlineData("CommonTipUI", "hide")]
    [InlineData("CommonTipUI", "reset")]
    [InlineData("CommonTipUI", "replace")]
    public void A_dialog_closed_in_its_first_frame_calls_back_exactly_once(string screen, string closedBy)
    {
        OpenDialog("first");
        if (closedBy == "hide")
            UIEmpty.Show();
        else if (closedBy == "reset")
            Screens.ResetAllUI();
        OpenDialog("second");
        RunFrames(2);
        // The first has been answered by its closing, while the second is still open and must not
        // have called back yet.
        Assert.Equal(["first"], m_answers);
        Screens.CloseUI(screen);
        Assert.Equal(["first", "second"], m_answers);

        void OpenDialog(string name) =>
            Screens.ShowUI(screen, JsonTree.Create("callback", (UIEventCallback)(_ => m_answers.Add(name))));
    }

    [Fact]
    public void Awaiting_a_replaced_dialog_returns_cancel()
    {
        var answer = Game.StartStepRoutine<string>(Screens.ShowOKCancelMessageBoxAsync("Sure?"));
        RunFrames(2);
        Screens.ShowMessageBox("News");
        Press("MessageBox", "Message Message btnList");
        RunFrames(3);
        // The routine must end with the refusal of its own dialog and not with the press that
        // closed the message in its place.
        Assert.Equal("cancel", answer.Value);
    }

    [Fact]
    public void A_queued_message_does_not_change_the_answer_to_an_open_dialog()
    {
        UIMessageBox.ShowInQueue("First");
        RunFrames(3);
        UIMessageBox.ShowInQueue("Next");
        // This dialog opens while one message is on screen and another is waiting. Neither may
        // take over its callback.
        Screens.ShowMessageBox("Which?", MessageBoxMode.CUSTOM_CLOSE, ["a", "b"],
            parameters => m_answers.Add(parameters.GetString("btnIndex")));
        // The buttons are named from 0 but answer from 1, so the button "1" gives 2.
        Press("MessageBox", "btnList/1");
        Assert.Equal(["2"], m_answers);
    }

    /// <summary>
    /// Button 0 is locked until "Konw" is ticked, and a second tick locks it again. "MessageSelect"
    /// is a separate box that only sets the flag passed to the callback, and button 1 works without
    /// any tick.
    /// </summary>
    [Theory]
    [InlineData("MessageSelect 1", "1 True")]
    [InlineData("0", "")]
    [InlineData("Konw 0", "0 False")]
    [InlineData("Konw Konw 0", "")]
    public void A_notice_locks_a_button_until_the_player_ticks_the_box(string presses, string answer)
    {
        UIMessageNotice.Show("Go?", "For good", true, false, true, false, ["a", "b"], unlockBtnList: [0],
            cb: parameters => m_answers.Add($"{parameters.GetInt("btnIndex")} {parameters.GetBool("msgSelected")}"));
        Press("MessageNotice", presses);
        Assert.Equal(answer, string.Join(",", m_answers));
    }

    /// <summary>
    /// The flag is stored only in the second row. Confirming without a tick leaves it at 0, and so
    /// does a tick followed by cancel.
    /// </summary>
    [Theory]
    [InlineData("btnOk", "ok", 0)]
    [InlineData("checkbox_bg btnOk", "ok", 1)]
    [InlineData("checkbox_bg btnCancle", "cancel", 0)]
    public void A_diamond_confirmation_is_switched_off_only_when_ticked_and_confirmed(string presses,
        string answer, int expectedFlag)
    {
        UIPromptCheckBox.Show("Spend?", ZubShopController.EUseDiamondTipFlag.SOLDIER, _ => m_answers.Add("ok"),
            _ => m_answers.Add("cancel"));
        Press("PromptCheckBox", presses);
        Assert.Equal([answer], m_answers);
        Assert.Equal(expectedFlag, PlayerPrefsManager.GetInt("UseDiamondTipFlag.SOLDIER", 0));
    }

    [Fact]
    public void A_confirmed_dialog_can_open_the_next_one()
    {
        OpenDialog(_ => OpenDialog(_ => m_answers.Add("second")));
        Press("PromptCheckBox", "btnOk btnOk");
        Assert.Equal(["second"], m_answers);
        // After both confirmations the screen must be gone, so the first answer closes neither too
        // much nor too little.
        Assert.False(Screens.IsUIActive("PromptCheckBox"));

        static void OpenDialog(UIEventCallback onConfirm) =>
            UIPromptCheckBox.Show("Spend?", ZubShopController.EUseDiamondTipFlag.SOLDIER, onConfirm, null);
    }

    [Fact]
    public void A_purchase_dialog_shows_its_prices_and_resets_its_check_box()
    {
        UIEventCallback onAnswer = parameters =>
            m_answers.Add(parameters.GetString("checkbox_value").ToLowerInvariant());
        UIBuyItemMessageBox.Show("D", 120, "Buy?", onAnswer, true);
        Press("BuyItemMessageBox", "checkbox_bg btn");
        // The dialog was left ticked by the first purchase. The second answer, "false", shows that
        // opening it again clears the box.
        UIBuyItemMessageBox.Show("D", 5, "Buy?", onAnswer, false, "G", 900);
        Assert.Equal(["5", "900"],
            Screens.GetUI("BuyItemMessageBox")!.Need("btn2").GetComponentsInChildren<Label>(false)
                .Select(label => label.Text));
        Press("BuyItemMessageBox", "btn2");
        Assert.Equal(["true", "false"], m_answers);
    }

    [Fact]
    public void A_maintenance_notice_counts_down_and_calls_back_when_closed()
    {
        // The 3700 seconds are 1 hour, 1 minute and 40 seconds. After 2.5 seconds the countdown
        // must have passed that value and end in 01:01:39.
        UICommonTip.ShowUI("a", "b", _ => m_answers.Add("closed"), "7",
            JsonTree.Parse("""{"maintenace_info":{"t1":3700,"key":"Back soon"}}"""));
        RunFrames();
        var content = Screens.GetUI("CommonTipUI")!.Need("content").Need<Label>();
        Assert.Equal("Back soon(ERROR CODE:7)", content.Text);
        Host.Run(2.5f);
        Assert.EndsWith("01:01:39", content.Text);
        Press("CommonTipUI", "Close");
        Assert.Equal(["closed"], m_answers);
    }

    /// <summary>
    /// The texts strain the layout in different ways: tags that are never closed, hundreds of
    /// lines, one word without a place to break, and characters that take two UTF-16 units.
    /// </summary>
    [Theory]
    [InlineData("[FF0000][b][url='never closed", 1)]
    [InlineData("Far too many words.\n", 300)]
    [InlineData("x", 5000)]
    [InlineData("a😀", 600)]
    public void With_any_text_a_dialog_fits_the_window_and_can_be_closed(string repeatedText, int repetitions)
    {
        var text = string.Concat(Enumerable.Repeat(repeatedText, repetitions));
        foreach (var (screen, button) in new[]
        {
            ("MessageBox", "btnList"), ("CommonTipUI", "Close"), ("MessageNotice", "0"), ("PromptComfirm", "btnOK"),
            ("PromptCheckBox", "btnOk"), ("BuyItemMessageBox", "btn"), ("InvitationMessageBoxUI", "btn"),
            ("CrossKLockedMessageBox", "Btn_ok"), ("ConfirmUseDiamondUI", "btn"), ("RuleUI", "Close"),
        })
        {
            // One set of parameters serves all the screens. Since they read their text from
            // different keys, it is stored under each of them, including two nested in "data".
            var parameters = JsonTree.Create("btnList", new List<string> { text }, "maxNum", 3, "icon_sprite_name", "D",
                "showKnowSelect", true);
            foreach (var key in new[]
            {
                "msg", "tip", "tips", "title", "content", "notice", "message", "des_checkBox", "data.tip",
                "data.message",
            })
                parameters[key] = text;
            var dialog = Screens.ShowUI(screen, parameters)!;
            RunFrames(2);
            // The height is checked after two frames, when the screen has had time to lay out the
            // text. The screen name is the failure message.
            Assert.True(dialog.Need("UI").Need<Widget>().Height <= 940, screen);
            Press(screen, button);
            Assert.False(Screens.IsUIActive(screen), screen);
        }
        Assert.DoesNotContain(Logged, line => line.Kind >= LogSeverity.Warning);
    }

    [Fact]
    public void New_toasts_replace_old_ones_and_all_disappear_by_themselves()
    {
        foreach (var text in new[] { "one", "two", "three", "four" })
        {
            Screens.ShowMessage(text);
            // Runs the first frames only after the third message, so that three messages arrive before the screen has
            // started.
            if (text == "three")
                RunFrames(3);
        }
        // Only three toasts are kept, so the fourth pushes out the oldest.
        Assert.Equal(["two", "three", "four"], ReadToasts());
        Host.Run(5.5f, 1 / 20f);
        Assert.Empty(ReadToasts());
        // The toasts vanish, but their screen stays open.
        Assert.True(Screens.IsUIActive("AutoHiddenMessageUI"));
    }

    [Fact]
    public void A_toast_never_covers_the_title_of_a_dialog()
    {
        Screens.ShowMessage("Farm has reached level 2.");
        var toastTops = new HashSet<float>();
        // Each round reopens the dialog with more lines, which changes its height and with it the
        // place of the title.
        for (var lineCount = 4; lineCount <= 20; lineCount += 4)
        {
            UICommonTip.ShowUI("Title", string.Concat(Enumerable.Repeat("A line.\n", lineCount)), null, "", null);
            Host.Run(0.5f);
            var toast = VerticalEdgesOf(Screens.GetUI("AutoHiddenMessageUI")!.Need("bg"));
            var title = VerticalEdgesOf(Screens.GetUI("CommonTipUI")!.Need("titleBar").NeedInChildren<Sprite>().Object);
            // The toast must lie wholly above or wholly below the title. Even touching edges fail.
            Assert.True(toast.Low > title.High || toast.High < title.Low, $"{lineCount} lines: {toast} on {title}");
            toastTops.Add(toast.High);
        }
        // Without this check, a toast that the titles happen never to reach would pass as well.
        Assert.True(toastTops.Count > 1, "the toast never moved out of a dialog's way");

        // Corner 0 is at the bottom and corner 2 at the top. The "is var" pattern merely names the
        // array so that it is read once.
        static (float Low, float High) VerticalEdgesOf(SceneObject widget) =>
            widget.Need<LayoutBox>().WorldCorners is var corners ? (corners[0].Y, corners[2].Y) : default;
    }

    /// <summary>
    /// Four letters fit on a line. Tags do not count, so the closing tag stays on the line of the
    /// text it ends, and a text of exactly four letters gets no break.
    /// </summary>
    [Theory]
    [InlineData("abcdefgh", "abcd\nefgh")]
    [InlineData("abcd", "abcd")]
    [InlineData("a[FF0000]bcd[-]ef", "a[FF0000]bcd[-]\nef")]
    public void Long_lines_break_between_letters_not_within_tags(string text, string broken) =>
        Assert.Equal(broken, UIAutoHiddenMessage.AutoLine(text, 4));

    [Fact]
    public void Waiting_for_the_server_locks_the_input_until_it_is_over()
    {
        UINetworkLoading.Show("");
        UINetworkLoading.Show("");
        RunFrames();
        Assert.True(UINetworkLoading.IsVisible());
        Assert.False(PointerEvents.Current.Enabled);
        // One Hide ends the wait although Show was called twice, so the calls are not counted.
        UINetworkLoading.Hide("");
        Assert.False(UINetworkLoading.IsVisible());
        Assert.True(PointerEvents.Current.Enabled);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_a_reset_the_input_is_locked_only_by_a_new_wait(bool waitsAgain)
    {
        UINetworkLoading.Show("");
        // The reset comes before the waiting screen has run a frame. It must release the lock, yet
        // not cancel one that is requested afterwards.
        Screens.ResetAllUI();
        if (waitsAgain)
            UINetworkLoading.Show("");
        RunFrames(2);
        Assert.Equal(!waitsAgain, Screens.isInputEnabled);
    }

    /// <summary>
    /// Clicks at the position of each widget in a space-separated list. A widget that covers another receives its
    /// click.
    /// </summary>
    private void Press(string screen, string widgetNames)
    {
        foreach (var name in widgetNames.Split(' '))
        {
            // Waits, because the second press of a double click is ignored.
            Host.Run(0.6f);
            // The screen is looked up anew for every press, because the previous one may have
            // closed it and opened another under the same name.
            Tap(Screens.FindUI(screen)!.Need(name).Need<LayoutBox>());
        }
    }

    private static List<string> ReadToasts() =>
        Screens.FindUI("AutoHiddenMessageUI")!.Need("xlist").GetComponentsInChildren<Label>(false)
            .ConvertAll(label => label.Text);
}

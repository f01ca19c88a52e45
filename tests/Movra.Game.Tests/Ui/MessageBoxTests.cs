using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public sealed class MessageBoxTests : ScreenTest
{
    private readonly List<string> m_answers = [];

    [Theory]
    [InlineData(MessageBoxMode.OK, 0, "1")]
    [InlineData(MessageBoxMode.OK_NO_CANCEL, 0, "3")]
    [InlineData(MessageBoxMode.OK_NO_CANCEL, 2, "2")]
    [InlineData(MessageBoxMode.CUSTOM, 1, "1")]
    [InlineData(MessageBoxMode.CUSTOM_CLOSE, 0, "")]
    [InlineData(MessageBoxMode.CUSTOM_CLOSE, 2, "2")]
    public void The_answer_is_the_pressed_button_or_the_last_one(MessageBoxMode mode, int press, string answer)
    {
        Screens.ShowMessageBox("Sure?", mode, ["a", "b", "c"], ps => m_answers.Add(ps.GetString("btnIndex")));
        Frame();
        var box = Screens.FindUI("MessageBox")!;
        if (press > 0)
            EventListener.Of(box.FindDeep("btnList")!.Children[press - 1]).Click!(box);
        else
            box.GetComponent<XUI>()!.OnEscape();
        Frame();
        Assert.Equal(answer, string.Join(",", m_answers));
        Assert.False(Screens.IsUIActive("MessageBox"));
    }

    [Fact]
    public void A_second_question_takes_the_place_of_the_first()
    {
        Screens.ShowOKCancelMessageBox("First?", () => m_answers.Add("first"), () => m_answers.Add("not first"));
        Frame();
        Screens.ShowOKCancelMessageBox(new string('x', 1500), () => m_answers.Add("second"), () => m_answers.Add("not second"));
        Frame();
        var box = Screens.FindUI("MessageBox")!;
        Assert.Equal(1024, box.FindDeep("Message")!.GetComponent<Label>()!.Text.Length);
        Screens.CloseUI("MessageBox");
        Assert.Equal(["not second"], m_answers);
    }

    [Fact]
    public void Toasts_push_each_other_out_and_end_by_themselves()
    {
        foreach (var text in new[] { "one", "two", "three", "four" })
        {
            Screens.ShowMessage(text);
            Frame();
        }
        Assert.Equal(["two", "three", "four"], Toasts());
        Host.Run(5.5f, 1 / 20f);
        Assert.Empty(Toasts());
        Assert.True(Screens.IsUIActive("AutoHiddenMessageUI"));
    }

    [Theory]
    [InlineData("abcdefgh", "abcd\nefgh")]
    [InlineData("abcd", "abcd")]
    [InlineData("a[FF0000]bcd[-]ef", "a[FF0000]bcd[-]\nef")]
    public void Long_lines_break_between_letters_not_within_marks(string text, string broken) =>
        Assert.Equal(broken, UIAutoHiddenMessage.AutoLine(text, 4));

    [Fact]
    public void Waiting_for_the_server_locks_the_input_until_it_is_over()
    {
        UINetworkLoading.Show("");
        UINetworkLoading.Show("");
        Frame();
        Assert.True(UINetworkLoading.IsVisible());
        Assert.False(PointerEvents.Current.Enabled);
        UINetworkLoading.Hide("");
        Assert.False(UINetworkLoading.IsVisible());
        Assert.True(PointerEvents.Current.Enabled);
    }

    private static List<string> Toasts() => Screens.FindUI("AutoHiddenMessageUI")!.FindDeep("xlist")!.GetComponentsInChildren<Label>(false)
        .ConvertAll(label => label.Text);
}

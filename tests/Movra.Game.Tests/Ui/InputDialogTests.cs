using Movra.Engine.Input;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public sealed class InputDialogTests : ScreenTest
{
    private readonly List<string> m_answers = [];

    [Theory]
    [InlineData("", "0")]
    [InlineData("0 0 7", "7")]
    [InlineData("1 2 3 4 5 6 7 8 9 9", "123456789")]
    [InlineData("5 clear clear 4 2 clear", "4")]
    public void The_number_pad_returns_the_typed_number(string keys, string number)
    {
        DefineScreen("Field", content: """<sprite name="UI" width="100" height="40"/>""");
        UINumInput.Show(Open("Field").Object.Need("UI"), parameters => m_answers.Add(parameters.GetString("num")));
        RunFrames();
        foreach (var key in keys.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            Press("NumInputUI", key + "Btn");
        Press("NumInputUI", "SureBtn");
        Assert.Equal([number], m_answers);
        Assert.False(Screens.IsUIActive("NumInputUI"));
    }

    [Fact]
    public void The_number_pad_accepts_digits_from_the_keyboard()
    {
        DefineScreen("Field", content: """<sprite name="UI" width="100" height="40"/>""");
        UINumInput.Show(Open("Field").Object.Need("UI"), parameters => m_answers.Add(parameters.GetString("num")));
        RunFrames();
        InputState.Current.Type("4x27");
        InputState.Current.Press(Key.Backspace);
        RunFrames();
        InputState.Current.Press(Key.Enter);
        RunFrames();
        Assert.Equal(["42"], m_answers);
    }

    [Fact]
    public void A_text_can_be_confirmed_only_after_its_countdown()
    {
        UIEditMessage.Show("", "old", parameters => m_answers.Add(parameters.GetString("content")),
            TimeMgr.instance.GetTimeStamp() + 90, 1, "");
        RunFrames();
        var okButton = Screens.FindUI("EditMessageUI")!.Need("OK");
        Assert.Equal((false, true), (okButton.Need<Button>().Enabled, okButton.Need("xcountdown").ActiveSelf));
        Press("EditMessageUI", "OK");
        Assert.Empty(m_answers);

        UIEditMessage.Show("", "new", parameters => m_answers.Add(parameters.GetString("content")), 0, 1, "");
        RunFrames();
        Press("EditMessageUI", "OK");
        Assert.Equal(["new"], m_answers);
    }

    [Fact]
    public void Each_further_attempt_has_its_own_price()
    {
        Files.Add("config/cross_arena_buy.json",
            """{"1":{"min":1,"max":3,"price":10},"2":{"min":4,"max":9,"price":20}}""");
        UIConfirmUseDiamond.Show("", "", 2, 5, parameters => m_answers.Add(parameters.GetString("num")));
        RunFrames();
        var dialog = Screens.FindUI("ConfirmUseDiamondUI")!;
        var numberSelector = dialog.NeedInChildren<XNumSelectProcessBar>();
        numberSelector.SetNum(3);
        Assert.Equal("50", dialog.Need("NeedDiamond").Need<Label>().Text);
        numberSelector.SetNum(0);
        Assert.Equal("10", dialog.Need("NeedDiamond").Need<Label>().Text);
        Press("ConfirmUseDiamondUI", "btn");
        Assert.Equal(["1"], m_answers);

        UIConfirmUseDiamond.Show("", "", 5, 0, _ => { });
        RunFrames();
        Assert.False(Screens.IsUIActive("ConfirmUseDiamondUI"));
    }

    [Fact]
    public void The_copy_button_calls_back()
    {
        UICopyContent.Show(0, 0, _ => m_answers.Add("copy"), null);
        RunFrames();
        Press("CopyContentUI", "ui");
        Assert.False(Screens.IsUIActive("CopyContentUI"));
        UICopyContent.Show(0, 0, _ => m_answers.Add("copy"), null);
        RunFrames();
        Press("CopyContentUI", "btnCopy");
        Assert.Equal(["copy"], m_answers);
    }

    private void Press(string screen, string button)
    {
        PointerEvents.Current.ClickOn(Screens.FindUI(screen)!.Need(button));
        RunFrames();
    }
}

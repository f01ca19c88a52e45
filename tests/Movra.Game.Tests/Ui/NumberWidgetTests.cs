using Movra.Engine.Widgets;
using static Movra.Game.XNumSelectProcessBar;

namespace Movra.Game.Tests.Ui;

public class NumberWidgetTests : WidgetTreeTest
{
    private readonly List<string> _calls = [];

    [Fact]
    public void A_number_is_chosen_by_buttons_and_slider()
    {
        var selector = MakeSelector();
        selector.SetNum(2, NumDisplayFormat.Num_MaxNum, RecordNumber);
        selector.SetNum(5, NumDisplayFormat.Num_MaxNum, RecordNumber);
        Assert.Equal(("5/5", 1), (TextOf(selector.Object, "num"), SliderOf(selector).Value));

        Click(selector.Object, "Add");
        Click(selector.Object, "Reduce");
        Assert.Equal("4/5", TextOf(selector.Object, "num"));
        // A value halfway between two numbers is rounded to the even one.
        foreach (var sliderValue in new[] { 0.45f, 0.5f, 0.7f, 0 })
            SliderOf(selector).Value = sliderValue;
        SliderOf(selector).Released!();
        Click(selector.Object, "Reduce");
        selector.SetNum(25);
        Assert.Equal(["4", "2", "4", "0", "5"], _calls);
        Assert.Equal(1, SliderOf(selector).Value);

        selector.SetNum(0, NumDisplayFormat.Num);
        Assert.Equal(("0", 0, false, false),
            (TextOf(selector.Object, "num"), SliderOf(selector).Value, IsEnabled(selector, "Add"),
                IsEnabled(selector, "Reduce")));

        void RecordNumber() => _calls.Add($"{selector.curNum}");
    }

    [Fact]
    public void The_cost_is_red_while_resources_are_missing()
    {
        var selector = MakeSelector("""
            <widget name="ResInfo"><label name="G" text=""/><widget name="GIcon"><widget name="Add"/></widget></widget>
            <label name="VipTime" text=""/>
            """);
        selector.resUpdate = true;
        selector.SetNum(4, NumDisplayFormat.Num, null, JsonTree.Create("G", 100, "item", 3),
            JsonTree.Create("G", 350), 30);
        Assert.Equal(("[C83B3B]400[-]", "02:00"),
            (TextOf(selector.Object, "ResInfo/G"), TextOf(selector.Object, "VipTime")));
        Assert.True(selector.Object.Need("GIcon/Add").ActiveSelf);
        selector.SetNum(3);
        Assert.Equal("300", TextOf(selector.Object, "ResInfo/G"));
        Assert.False(selector.Object.Need("GIcon/Add").ActiveSelf);
        selector.SetNum(3, NumDisplayFormat.Num);
    }

    [Fact]
    public void A_digit_pad_builds_a_number()
    {
        var pad = Make("<digits><XCalculator/></digits>").Need<XCalculator>();
        foreach (var button in new[] { "1Btn", "0Btn", "5Btn", "clearBtn", "clearBtn" })
        {
            Click(pad.Object, button);
            _calls.Add(pad.GetNum());
        }
        Click(pad.Object, "clearBtn");
        Assert.Equal(["1", "10", "105", "10", "1"], _calls);
        Assert.Equal(("0", "0"), (TextOf(pad.Object, "num"), pad.GetNum()));
    }

    [Theory]
    [InlineData(80, 1254, 667)]
    [InlineData(100, 50, 50)]
    [InlineData(0, 9_007_199_254_740_991, 4_503_599_627_370_495)]
    public void Counters_run_to_their_target(long from, long to, double halfway)
    {
        var counter = Make("""<label text="?"><XCounter before_string="+"/></label>""").Need<XCounter>();
        counter.StartCount(from, to, 2);
        Host.Run(1);
        Assert.InRange(double.Parse(TextOf(counter.Object)), halfway * 0.99, halfway * 1.01);
        Host.Run(1.1f);
        Assert.Equal(($"+{to}", XCounter.STATE.OVER), (TextOf(counter.Object), counter.m_state));
        counter.SetTarget(7);
        Assert.Equal("+7", TextOf(counter.Object));
    }

    [Fact]
    public void Numbers_step_past_their_target_and_call_back()
    {
        var integerCounter = Make("""<label text="?"><XNumIncrease/></label>""").Need<XNumIncrease>();
        var fractionCounter =
            Make("""<label text="?"><XFloatIncrease isReduce="true"/></label>""").Need<XFloatIncrease>();
        integerCounter.StartIncrease(100, 30, 150, () => _calls.Add("whole"));
        fractionCounter.StartIncrease(2.5f, 1.1f, 0.5f, () => _calls.Add("part"), 0.5f);
        Host.Run(0.6f);
        Assert.Equal(("?", "2"), (TextOf(integerCounter.Object), TextOf(fractionCounter.Object)));
        Host.Run(1.5f);
        Assert.Equal(("160", "1"), (TextOf(integerCounter.Object), TextOf(fractionCounter.Object)));
        Assert.Equal(["part"], _calls);
        Host.Run(3);
        Assert.Equal(["part", "whole"], _calls);
    }

    [Fact]
    public void Small_selectors_move_by_steps_within_their_bounds()
    {
        var selector = Make("""
            <widget width="400" height="60">
              <button name="ReduceBtn" image="x" left="0" width="60" height="60"/>
              <label name="Label" text="" center="0"/>
              <button name="AddBtn" image="x" right="0" width="60" height="60"/>
              <button name="MaxBtn" image="x" right="70" width="60" height="60"/>
              <XSelectNumWidget/>
            </widget>
            """).Need<XSelectNumWidget>();
        selector.SetSelectNumWidget(1, 10, 1, 3, parameters => _calls.Add(parameters.GetString("num")));
        foreach (var button in "AddBtn AddBtn AddBtn AddBtn ReduceBtn ReduceBtn ReduceBtn ReduceBtn MaxBtn".Split(' '))
            Click(selector.Object, button);
        Assert.Equal("1 4 7 10 10 7 4 1 1 10", string.Join(' ', _calls));
        Assert.Equal("10/[ffff00]10", TextOf(selector.Object, "Label"));
    }

    [Theory]
    [InlineData(0, 10, -1, 20, "[FFE5C4]10/10[-]", true, false)]
    [InlineData(0, 10, 4, 4, "[FFE5C4]4/10[-]", true, true)]
    [InlineData(0, 10, 4, 5, "[ADA6A6]5[-][FFE5C4]/10[-]", true, true)]
    [InlineData(0, 0, -1, 1, "[BB0303]0[-][FFE5C4]/1[-]", false, false)]
    [InlineData(5, 3, -1, 9, "[FFE5C4]3/3[-]", false, false)]
    public void Typed_numbers_are_clamped(
        int min, int max, int threshold, int number, string text, bool canReduce, bool canAdd)
    {
        var numberInput = Make("""
            <widget>
              <button name="Reduce" image="x"/>
              <widget name="NumBtn"><label name="num" text=""/></widget>
              <button name="Add" image="x"/>
              <XInputNumLrCtrl/>
            </widget>
            """)
            .Need<XInputNumLrCtrl>();
        numberInput.SetMinMax(min, max);
        numberInput.SetDividingValue(threshold);
        numberInput.ShowMax = true;
        numberInput.Number = number;
        Assert.Equal((text, canReduce, canAdd),
            (TextOf(numberInput.Object, "num"), IsEnabled(numberInput, "Reduce"), IsEnabled(numberInput, "Add")));
    }

    private XNumSelectProcessBar MakeSelector(string children = "") => Make($"""
        <widget width="500" height="60">
          <button name="Reduce" image="x" left="0" width="60" height="60"/>
          <slider center="0" width="204" height="20"/>
          <button name="Add" image="x" right="0" width="60" height="60"/>
          <label name="num" text=""/>
          {children}
          <XNumSelectProcessBar/>
        </widget>
        """).Need<XNumSelectProcessBar>();

    private static Slider SliderOf(Component component) => component.Object.NeedInChildren<Slider>();

    private static bool IsEnabled(Component component, string name) =>
        component.Object.Need(name).Need<Button>().Enabled;
}

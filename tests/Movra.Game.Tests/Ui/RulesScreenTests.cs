/*
 * Tests how UIRule spreads a text over the labels desc0 to desc9 of one scrolling screen. Each
 * test shows the screen, runs two frames so that texts and visibility settle, and then reads the
 * labels.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Ui;

public class RulesScreenTests : ScreenTest
{
    [Fact]
    public void A_long_text_is_spread_over_labels_that_appear_as_it_is_scrolled()
    {
        UIRule.Show(RULE_TYPE.COMMON, string.Concat(Enumerable.Repeat("0123456789 abcdefgh\n", 600)), "word_prompt");
        RunFrames(2);
        // The text has 600 lines of 20 characters, 12,000 in all, cut into pieces of at most
        // 5,000. The colour prefix isn't counted, and Max keeps an empty label at 0.
        Assert.Equal([5000, 5000, 2000, 0],
            Enumerable.Range(0, 4).Select(i => Math.Max(0, LabelAt(i).Text.Length - "[636363]".Length)));
        Assert.Equal([0], VisibleLabelIndexes());

        Screens.FindUI("RuleUI")!.NeedInChildren<ScrollView>().ScrollTo(0, 1, instant: true);
        RunFrames(2);
        Assert.Equal([2], VisibleLabelIndexes());
    }

    [Fact]
    public void Short_texts_of_a_list_are_placed_below_each_other()
    {
        UIRule.Show([.. Enumerable.Range(1, 12).Select(i => $"\nRule {i}")], "word_prompt");
        RunFrames(2);
        Assert.Equal(Enumerable.Range(0, 10), VisibleLabelIndexes());
        // The line break before each rule is trimmed. Twelve rules meet ten labels, so the tenth
        // rule fills the last one.
        Assert.Equal("[636363]Rule 10", LabelAt(9).Text);
        Assert.True(LabelAt(1).WorldCorners[1].Y <= LabelAt(0).WorldCorners[0].Y + 0.01f);

        // Reuses the open screen: labels left over from the list must hide, and this rule type
        // takes its text from Localization instead of the argument.
        UIRule.Show(RULE_TYPE.SEVENDAY_RULE, "unused", "word_prompt");
        RunFrames(2);
        Assert.Equal([0], VisibleLabelIndexes());
        Assert.Equal("[636363]" + Localization.Get("Sdaytask_rule_tips"), LabelAt(0).Text);
    }

    private static Label LabelAt(int i) => Screens.FindUI("RuleUI")!.Need("desc" + i).Need<Label>();

    private static IEnumerable<int> VisibleLabelIndexes() =>
        Enumerable.Range(0, 10).Where(i => LabelAt(i).Object.ActiveInHierarchy);
}

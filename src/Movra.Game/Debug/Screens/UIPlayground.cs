/*
 * Plays a fixed demonstration of the widgets when the play button is tapped. OnOpened fills the
 * experience bar and binds the button; Play then starts the effects, counter, check box and view
 * box, and queues the timed steps. MoveIconsTo runs from those steps and keeps its own sequence on
 * the icon list.
 */
namespace Movra.Game;

/// <summary>Shows some of the game's animated widgets.</summary>
[RequiresChild("abcd")]
[RequiresChild("vb_glow")]
public class UIPlayground : DebugScreen
{
    private const int MaxLevel = 11;
    private const int ExperienceGain = 192;

    private XGrowSlideBar Bar => xWidget<XGrowSlideBar>("XGrowProcessBar");

    public static new void Test() => OpenIfDebugging("PlaygroundUI");

    protected override void OnOpened(JsonTree arguments)
    {
        // The dictionary gives the bar the experience that each level from 1 to 11 takes.
        // GetHeroLevelupNeedExp is treated as a running total, so level 3 gets the total for 4
        // minus the total for 3.
        Bar.SetTargetValue(10, 1, false, MaxLevel, Enumerable.Range(1, MaxLevel).ToDictionary(
            static level => level,
            static level =>
                HeroController.GetHeroLevelupNeedExp(level + 1) - HeroController.GetHeroLevelupNeedExp(level)));
        xButton("play").SetListener(Play);
    }

    private static TimeSequence NewSequence(SceneObject owner)
    {
        // The component is reused on later calls, so it must be cleared first, or steps from an
        // earlier tap would remain beside the new ones.
        var sequence = owner.CheckAddComponent<TimeSequence>();
        sequence.Clear();
        return sequence;
    }

    private void Play()
    {
        foreach (var name in (ReadOnlySpan<string>)["abcd", "vb_glow"])
            UIMgr.instance.PlayFX(xWidget<Widget>(name), "ui/pointOfInterest", 5);
        xSubObject("star").NeedInChildren<XStarLevel>().SetStarLevel(3, "1");
        xWidget<XCounter>("counter").StartCount(80, 1254, 2);
        var check = xWidget<XCheckBox>("XCheckbox");
        check.Init(false);
        check.SetListener(on =>
        {
            if (on)
                Bar.AddValue(ExperienceGain, true);
            else
                Bar.ReduceValue(ExperienceGain, true);
        });

        var viewBox = xWidget<XViewBox>("vb");
        viewBox.SetItem("HEP");
        viewBox.Object.SetScale(2.5f);
        var sequence = NewSequence(Object);
        // The box was just set to 2.5 times its size and shrinks to normal in 0.4 seconds, the
        // same figure as the delay of the glow below.
        sequence.AddDelayedAction(0, null, (_, _) => ScaleTween.Begin(viewBox.Object, 0.4f, Vector3.One));
        sequence.AddDelayedAction(0, null, (_, _) => MoveIconsTo("layout_1"));
        sequence.AddDelayedAction(0.4f, null, (_, _) => viewBox.StartGlow("vb_glow"));
        sequence.AddDelayedAction(0.7f, null, (_, _) => viewBox.EndGlow());
        sequence.AddDelayedAction(5, null, (_, _) => MoveIconsTo("layout_2"));
        sequence.Begin();
    }

    private void MoveIconsTo(string layout)
    {
        var list = xSubObject("skill_list");
        // The sequence belongs to the list, not to the screen's object: clearing the latter here
        // would wipe the sequence of Play that is calling this method.
        var sequence = NewSequence(list);
        // Zip pairs icons and targets by child order and stops at the shorter list, so surplus
        // icons stay put. The delays are 0, 0.5, 1 and so on, matching the 0.5 seconds that a move
        // takes.
        foreach (var (i, (icon, target)) in list.Children.Zip(xSubObject(layout).Children).Index())
            sequence.AddDelayedAction(i * 0.5f, null, (_, _) => icon.CheckAddComponent<UITweenSequence>().BeginTween(
                JsonTree.Create("type", "position", "duration", 0.5f, "position", target.Transform.Position,
                    "world_space", true)));
        sequence.Begin();
    }
}

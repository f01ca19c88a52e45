namespace Movra.Game;

/// <summary>
/// Base class of the games that open as a page below the theme activity's tabs. Leaving a game also closes the theme
/// activity.
/// </summary>
public abstract class ThemeGame : EventScreen
{
    protected ThemeGame() => AttachToHub(UIThemeActivities.Screen);

    /// <summary>The localization key of the rules that the question mark button shows.</summary>
    protected abstract string RulesKey { get; }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("Close", OnEscape);
        OnTap("DetailBtn", () => ShowRules(RulesKey));
    }
}

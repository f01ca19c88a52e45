namespace Movra.Game;

/// <summary>
/// A game that is a page of the theme activity: it lies below the tabs, and whoever leaves it leaves them too.
/// </summary>
public abstract class ThemeGame : EventScreen
{
    protected ThemeGame() => LieOverTabs(UIThemeActivities.Screen);

    /// <summary>The key of the text behind the question mark.</summary>
    protected abstract string RulesKey { get; }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("Close", OnEscape);
        OnTap("DetailBtn", () => ShowRules(RulesKey));
    }
}

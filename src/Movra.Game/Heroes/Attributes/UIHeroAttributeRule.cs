namespace Movra.Game;

/// <summary>Explains what the attributes of heroes do.</summary>
public class UIHeroAttributeRule : HeroScreen
{
    public static void Show() => UIMgr.instance.ShowUI("HeroAttributeRuleUI");
}

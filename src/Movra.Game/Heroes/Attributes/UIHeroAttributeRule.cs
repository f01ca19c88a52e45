namespace Movra.Game;

/// <summary>Explains the attributes of heroes.</summary>
public class UIHeroAttributeRule : HeroScreen
{
    public static void Show() => UIMgr.instance.ShowUI("HeroAttributeRuleUI");
}

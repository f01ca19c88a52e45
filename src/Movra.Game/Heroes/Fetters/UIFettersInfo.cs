/*
 * Draws the screen for one bond, whose configuration comes from the arguments as an object, or
 * else is built from an id and a level. Draw fills the title, the picture, a line for each level
 * and a cell for each hero. SetFetterLine gets the state of a level from the controller and hands
 * it on to the methods that build the texts. Opening a level also goes through the controller,
 * whose callback runs Draw again so that the lines show the new state.
 */
namespace Movra.Game;

/// <summary>Shows one bond: its heroes, and the requirements and buffs of each level.</summary>
public class UIFettersInfo : HeroDialog
{
    /// <summary>
    /// Evaluated anew at each access, and may then build a new object, so Draw keeps the result in
    /// a local variable.
    /// </summary>
    private FettersConfig m_fettersConfig =>
        Args.GetObject("config") as FettersConfig ?? new FettersConfig(Args.GetString("id"), Args.GetInt("lv", 1));

    private static FettersController Fetters => Player.Need<FettersController>();

    public static void Show(FettersConfig config) =>
        UIFettersList.ShowIfUnlocked("FettersInfoUI", JsonTree.Create("config", config));

    public static void Show(string id) => UIFettersList.ShowIfUnlocked("FettersInfoUI", JsonTree.Create("id", id));

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, "heroView.had");
        OnTap("StoryBtn", () => UIRule.Show(RULE_TYPE.COMMON, m_fettersConfig.LocalizationDesc, Text("word_story")));
    }

    protected override void Draw()
    {
        var config = m_fettersConfig;
        SetText("title", config.LocalizationName);
        xWidget<Picture>("FetterTexture").Texture = ResourceManager.LoadTexture(config.BigBg);
        List("BuffList").Fill(FettersController.GetFettersLvList(config.m_id), SetFetterLine);
        List("HeroList").Fill(config.HeroIds, (cell, id) =>
        {
            var portrait = cell.Need<XHeroHead>();
            var ownedHero = Heroes.GetHeroByID(id);
            portrait.SetHead(ownedHero ?? HeroController.GetHeroCfgCopy(id), isUnlock: ownedHero is not null);
            cell.SetListener(() => UIHero.Show(id, config.HeroIds, true));
        });
    }

    private static string GetConditionStr(FettersConfig config, int unlock_count, int count)
    {
        var needed = Text("fetters_hero_needed_1", count);
        // A quality or star of 1 or less counts as no extra requirement, so the colon appears if
        // at least one of them is above 1.
        var colon = config is { HeroQuality: > 1 } or { HeroStar: > 1 } ? Localization.ColonAfter(needed).TrimEnd() : "";
        return $"[FFE5C4]{needed}{colon}[-]"
            + (config.HeroQuality > 1 ? " " + HeroController.QualityToName(config.HeroQuality, true) : "")
            + (config.HeroStar > 1 ? $" [FFE5C4]{config.HeroStar} {Text("word_star")}[-]" : "")
            + $" [FFE5C4]({unlock_count}/{count})[-]";
    }

    private static string GetBuffStr(FettersConfig config, int state)
    {
        // Buffs stand two to a row: three buffs give one row of two, joined by two spaces, and a
        // second row with the third.
        var format = "{0}" + Localization.ColonAfter(config.LocalizationName) + "{1}";
        return (state == FettersController.Open ? Green : "[6B6B6B]")
            + string.Join('\n', config.m_buffList.Select(buff => buff.GetLocalizationFormat(format)).Chunk(2)
                .Select(static pair => string.Join("  ", pair))) + "[-]";
    }

    private void SetFetterLine(SceneObject line, FettersConfig config)
    {
        var state = Fetters.CheckFettersState(config, out var qualifiedCount, out var count, false);
        var button = line.GetWidget<Button>("ActiveBtn");
        line.SetText("ConditionLabel", GetConditionStr(config, qualifiedCount, count));
        line.SetText("BuffVakueLabel", GetBuffStr(config, state));
        line.SetActive("opened", state == FettersController.Open);
        // An open level hides its button. Any other level shows it, but it is enabled and marked
        // for the player in the state Ready alone.
        button.Object.SetActive(state != FettersController.Open);
        button.SetEnabled(state == FettersController.Ready);
        button.SetGuidePoint(state == FettersController.Ready);
        button.SetListener(() => Fetters.FettersActionOpen(config.m_id, config.m_lv, WhileOpen(_ => Draw()), true));
    }
}

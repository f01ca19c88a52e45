namespace Movra.Game;

/// <summary>
/// Extension methods that show a lord's data, both in the player's own profile and in those of other players.
/// </summary>
internal static class ProfileViews
{
    private const string PreviewScene = "preview_hero";

    public static void PreviewFigure(this XModelPreviewer view, string figure, string mount = "") =>
        view.PreviewModel(figure, mount.Length > 0 ? 0.68f : 0.9f, new Vector3(0, mount.Length > 0 ? -55 : -30, 0),
            mount, PreviewScene);

    public static void ShowGender(this SceneObject parent, JsonTree lord) =>
        parent.SetSpriteOrHide("sex", lord.GetInt("sex") switch { 0 => "", 1 => "icon_nanfuhao", _ => "icon_nvfuhao" });

    /// <summary>
    /// Shows the title that a lord wears, and those that he holds in his alliance and kingdom. A tap on one of the
    /// latter explains its benefits.
    /// </summary>
    public static void ShowTitles(this SceneObject parent, JsonTree lord)
    {
        var banner = ConfigManager.Row("lord_title", lord.GetString("title")).GetString("icon");
        parent.SetSpriteOrHide("lordTitle", WidgetEx.GetLangSpriteKey(banner) ?? "");
        ShowTitle("ContainerUnionTitle", "union_title_", lord.GetInt("unionTitle"),
            ZubUnionController.GetUnionTitleNameAndBuffDes);
        ShowTitle("ContainerKingdomTitle", "kingdom_title_", lord.GetInt("titleId"),
            WorldController.GetKingdomTitleNameAndBuffDes);

        void ShowTitle(string container, string prefix, int id, Func<int, string> describe)
        {
            parent.SetActive(container, id >= 1);
            if (id < 1)
                return;
            var button = parent.FindWidget<Button>(prefix + "icon");
            button.SetButtonSpriteName(prefix + id);
            button.SetListener(() => UITip.ShowTextTip(describe(id)));
        }
    }

    /// <summary>Fills a list with a block for each group of statistics.</summary>
    public static void FillStatistics(this XList list, JsonTree lord, params IEnumerable<int> groups) =>
        list.FillBlocks(
            from groupId in groups
            let rows = ConfigManager.Table("kelda_interface").SubTrees().Select(static row => row.Row)
                .Where(row => row.GetInt("type") == groupId).OrderBy(static row => row.GetInt("sort")).ToList()
            where rows.Count > 0
            select (Localization.Get(rows[^1].GetString("type_key")),
                rows.Select(row => (Localization.Get(row.GetString("name_key")),
                    FormatStatistic(lord, groupId, row.GetString("id"))))));

    /// <summary>Shows the lord's experience in a bar made from the template "lordexp".</summary>
    public static void ShowExperience(this SceneObject parent, MainActorController lord)
    {
        var (start, next) =
            (MainActorController.GetExpOfLevel(lord.level), MainActorController.GetExpOfLevel(lord.level + 1));
        var gained = next == 0 ? 0 : Math.Clamp(lord.exp - start, 0, next - start);
        parent.GetWidget<ProgressBar>("ProgressExpBar").Value = next == 0 ? 1 : (float)gained / (next - start);
        parent.SetText("expLab", next == 0 ? "Max" : NumberFormat.Fraction(gained, next - start));
        parent.SetText("LordLvValue", $"{lord.level}");
        parent.SetText("OverExp", "+" + LocalizationMgr.FormatNumberByResource(lord.Over_exp));
        parent.SetActive("OverExp", next == 0 && lord.Over_exp > 0);
    }

    private static string FormatStatistic(JsonTree lord, int group, string id)
    {
        const string winRatePath = "1.7";
        var path = $"{group}.{id}";
        var value = lord.GetDouble("stat." + path);
        return path == winRatePath || value is > 0 and < 1 ? $"{value * 100:0.##}%" : $"{(long)value:N0}";
    }
}

namespace Movra.Game;

/// <summary>Base of the dialogs that show, improve, equip or compare heroes.</summary>
public abstract class HeroDialog : PlayerScreen
{
    protected const string Green = "[36A756]";

    protected static JsonTree Row(string table, string key) => ConfigManager.GetConfig(table, key) ?? JsonTree.Empty;

    protected static string Format(string property, float value) =>
        NumberFormat.Grouped(PropertyFormatMgr.FormatPropValue(property, value));

    protected static void RefreshHero() => Refresh("HeroUI");

    /// <summary>
    /// Returns a copy of the hero with the attributes that it would have at another quality and number of stars.
    /// </summary>
    protected static JsonTree PreviewUpgrade(JsonTree record, int quality, int star)
    {
        var copy = record.Clone();
        (copy["quality"], copy["star"]) = (quality, star);
        return HeroController.GetHeroProp(copy);
    }

    protected static JsonTree Attributes(JsonTree hero) => hero.GetSubJsonTree("n_cp") ?? JsonTree.Empty;

    /// <summary>
    /// Returns the attributes of two versions of a hero for comparison: either only those that differ, or all that
    /// players may see.
    /// </summary>
    protected static IEnumerable<(string Name, string Before, string After)> CompareAttributes(
        JsonTree before, JsonTree after,
        bool onlyChanged)
    {
        var (old, now) = (Attributes(before), Attributes(after));
        return now.GetKeys()
            .Where(name =>
                onlyChanged ? old.GetFloat(name) != now.GetFloat(name) : PropertyFormatMgr.IsShowProp(name, false))
            .Select(name => (name, Format(name, old.GetFloat(name)), Format(name, now.GetFloat(name))));
    }

    protected static (string Name, string Before, string After) CompareLevelCaps(string name, JsonTree before,
        JsonTree after) =>
            (name, $"{HeroController.GetHeroMaxLevel(before)}", $"{HeroController.GetHeroMaxLevel(after)}");

    protected void ShowPower(int before, int after)
    {
        SetText("LastPower", NumberFormat.Grouped(before));
        SetText("CurPower", NumberFormat.Grouped(after));
    }

    /// <summary>Fills a list with attributes before and after a change. Its rows use the template "growth".</summary>
    protected void ShowChanges(string list, IEnumerable<(string Name, string Before, string After)> changes) =>
        List(list).Fill(changes, static (row, change) =>
        {
            var labels = row.GetComponentsInChildren<Label>().ToList();
            (labels[0].Text, labels[1].Text, labels[2].Text) = (Text(change.Name), change.Before, change.After);
        });

    /// <summary>
    /// Fills a list with the attributes that aren't below a minimum. Its rows have the labels "name" and "value".
    /// </summary>
    protected void ShowProperties(string list, JsonTree? properties, float min = float.MinValue) =>
        List(list).Fill((properties ?? JsonTree.Empty).GetKeys().Where(name => properties!.GetFloat(name) >= min),
            (row, name) =>
            {
                row.SetText("name", Text(name));
                row.SetText("value", "+" + Format(name, properties!.GetFloat(name)));
            });

    protected void ShowFigure(JsonTree hero) =>
        xWidget<XModelPreviewer>("heroMode").PreviewModel(
            hero.GetString("res_path"), hero.GetFloat("scale", 1), new Vector3(0, -40, 0), "", "preview_reveal");
}

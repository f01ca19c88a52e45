namespace Movra.Game;

/// <summary>
/// Extension methods that fill widgets of the lord's screens. Child objects are found by name, at any depth.
/// </summary>
internal static class LordViews
{
    /// <summary>Fills a list with names and values. The list's rows use the template "effectline".</summary>
    public static void FillLines(this XList list, IEnumerable<(string Name, string Value)> lines) =>
        list.Fill(lines, static (row, line) =>
        {
            row.SetText("NameLbl", line.Name);
            row.SetText("ValueLbl", line.Value);
        });

    /// <summary>Fills a list with a line for each buff above 0.</summary>
    /// <param name="prefix">Text to put before each value, such as a sign or a colour tag.</param>
    public static void FillEffects(this XList list, JsonTree effects, string prefix = "+") => list.FillLines(
        from buff in effects.GetKeys()
        where effects.GetFloat(buff) > 0
        select (GetBuffName(buff), prefix + PropertyFormatMgr.FormatPropValue(buff, effects.GetFloat(buff))));

    /// <summary>
    /// Fills a list with blocks of lines, each with a title. The list's cells use the template "effectblock".
    /// </summary>
    public static void FillBlocks(this XList list,
        IEnumerable<(string Title, IEnumerable<(string, string)> Lines)> blocks) =>
            list.Fill(blocks, static (cell, block) =>
            {
                cell.SetText("title", block.Title);
                cell.GetWidget<XList>("list").FillLines(block.Lines);
            });

    public static string GetBuffName(string buff) => Localization.Get("buff_name_" + buff);

    /// <summary>Shows an item in a box, without the tooltip that a box opens by default. Hides a count of 0.</summary>
    public static XZubViewBox ShowItem(this SceneObject box, string id, int count = 0, Action? onTap = null)
    {
        var view = box.NeedInChildren<XZubViewBox>();
        view.Clear();
        view.showTip = false;
        view.showCount = count > 0;
        view.SetItem(id, count);
        view.ClearListener();
        if (onTap is not null)
            view.Object.SetListener(onTap);
        return view;
    }

    public static void ClearItem(this SceneObject box)
    {
        var view = box.NeedInChildren<XZubViewBox>();
        view.Clear();
        view.ClearListener();
    }

    /// <summary>Fills a grid with items, followed by empty boxes up to a minimum number.</summary>
    public static void FillBoxes<T>(
        this XList list, IReadOnlyList<T> items, int minBoxes, Action<SceneObject, T> fill) =>
        list.Fill(Enumerable.Range(0, Math.Max(minBoxes, items.Count)), (box, i) =>
        {
            if (i < items.Count)
                fill(box, items[i]);
            else
                box.ClearItem();
        });

    /// <summary>Shows a rating of 0 to 5 stars in the sprites "star1" to "star5".</summary>
    public static void ShowStars(this SceneObject parent, int stars)
    {
        for (var star = 1; star <= 5; star++)
            parent.SetSprite($"star{star}", star <= stars ? "image_xingxing" : "star_gray");
    }
}

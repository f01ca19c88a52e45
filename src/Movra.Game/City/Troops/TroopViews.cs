namespace Movra.Game;

/// <summary>What the screens of troops and defence write again and again.</summary>
internal static class TroopViews
{
    public static string Duration(int seconds) => XCountdown.GetTimeString(XCountdown.GetModeBySeconds(seconds), seconds, "", "");

    /// <summary>Fills a list of names with their values.</summary>
    public static void FillFacts(this XList list, IEnumerable<(string Key, string Value)> facts) =>
        list.Fill(facts, static (row, fact) => row.GetComponent<XNameAndNum>()!.SetNameAndNumInfo(fact.Key, fact.Value));

    /// <summary>The count selector below an object, whose number can also be typed.</summary>
    public static XNumSelectProcessBar CountSelector(this SceneObject scope)
    {
        var (selector, area) = (scope.GetWidget<XNumSelectProcessBar>("NumSelectBar")!, scope.FindDeep("numArea")!);
        area.SetListener(() => UINumInput.Show(area, typed => selector.SetNum(typed.GetInt("num"))));
        return selector;
    }

    /// <summary>Sets a selector up whose count stays above 0 while there is anything to choose.</summary>
    public static void OfferAtLeastOne(this XNumSelectProcessBar selector, int most, int count, Action changed)
    {
        selector.SetNum(most, XNumSelectProcessBar.NumDisplayFormat.Num, () =>
        {
            if (selector is { curNum: < 1, maxNum: >= 1 })
                selector.SetNum(1);
            else
                changed();
        });
        selector.SetNum(count);
    }

    /// <summary>Runs the "ProgressBar" and the countdown "Time" below an object through the rest of a longer time.</summary>
    public static void RunTimer(this SceneObject scope, int left, int total, StdCallbackFunc? over, bool empties = false)
    {
        scope.GetWidget<XProgressSlideBar>("ProgressBar")!.StartProgress(left, Math.Max(left, total), empties);
        scope.GetWidget<XCountdown>("Time")!.StartCountdown(left, over);
    }

    /// <summary>A soldier from head to foot. A picture that can't be loaded leaves the one before.</summary>
    public static void ShowSoldier(this SceneObject scope, string picture, string head)
    {
        if (head.Length > 0 && ResourceManager.LoadTexture("texture/soldier/" + head) is { } texture)
            scope.GetWidget<Picture>(picture)!.Texture = texture;
    }

    /// <summary>Tells whether a kind fights near or far.</summary>
    public static void ShowRange(this SceneObject scope, string label, JsonTree row)
    {
        if (row.GetInt("range") is (1 or 2) and var range)
            scope.Put(label, Localization.Get(range == 2 ? "longRange_suggest" : "infantry_suggest"));
    }
}

namespace Movra.Game;

/// <summary>
/// A chapter in a list: its name, whether it is unlocked, and three stars that light up once all its levels are won.
/// </summary>
public sealed class XChapterCellInfo : XUIBehaviour
{
    private const int Stars = 3, TopDepth = 999;

    /// <param name="chapterName">The key of the chapter's name. If <paramref name="chapterTip"/> isn't empty, this is
    /// the name itself.</param>
    public void SetInfo(bool isUnlocked, string chapterTip, string chapterName, bool allPass)
    {
        Object.SetActive("Lock", !isUnlocked);
        ShowStar(isUnlocked);
        foreach (var star in xSubObject("start").GetSubObjects().Take(Stars))
            star.GetComponent<Sprite>().SetSpriteName(allPass ? "image_xingxing" : "star_bg");
        var hasTip = chapterTip != "";
        ShowLabel("ChapterTip", hasTip ? chapterTip : Localization.Get("Maincity_170"));
        ShowLabel("ChapterName", hasTip ? chapterName : Localization.Get(chapterName));
    }

    public void ShowStar(bool show) => Object.SetActive("start", show);

    private void ShowLabel(string name, string text) => (xLabel(name).Text, xLabel(name).Depth) = (text, TopDepth);
}

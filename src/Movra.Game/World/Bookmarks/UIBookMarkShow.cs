/*
 * Lists the stored bookmarks, filtered by the selected tab. Draw has the controller fetch the
 * alliance's marks first and fills the list in the callback; later, a tab change or a change of
 * the "bookmark" property runs UpdateList again. Removing a mark therefore needs no callback here.
 */
using static Movra.Game.ZubBookMarkController;

namespace Movra.Game;

/// <summary>Lists the bookmarks of the player and his alliance, by kind.</summary>
public class UIBookMarkShow : WorldScreen
{
    private static ZubBookMarkController bookmarkCtl => Player.Need<ZubBookMarkController>();

    private UIToggleEx toggle => xWidget<UIToggleEx>("Toggle");

    public static void Show() => Open("BookMarkShowUI");

    protected override void OnStart()
    {
        base.OnStart();
        toggle.SetListener(UpdateList);
        RedrawOn(UpdateList, "bookmark");
    }

    protected override void Draw() => bookmarkCtl.ReqUnionMark(() =>
    {
        toggle.SetTab("All", false);
        UpdateList();
    });

    private void UpdateList()
    {
        // Tab objects must be named after enBookmark members, ignoring case, or the parse throws.
        // "All" becomes ALL, for which GetAllTypeData skips the filter.
        var marks = bookmarkCtl.GetAllTypeData(
            Enum.Parse<enBookmark>(toggle.currentTab?.Object.Name ?? "All", ignoreCase: true));
        SetActive("empty", marks.Count == 0);
        List("list").Fill(marks, (row, mark) =>
        {
            var type = (enBookmark)mark.GetInt("type");
            row.GetWidget<Sprite>("icon").SetSpriteName(type switch
            {
                enBookmark.Fave => "image_xingxing",
                enBookmark.Friend => "image_pengyou",
                enBookmark.Enemy => "icon_gongji_34",
                enBookmark.Union => $"mapFlag_{mark.GetInt("img")}",
                _ => "null",
            });
            row.SetText("name", Markup.Escape(mark.GetString("name")));
            row.SetText("note", Text("tag_function_7", PositionText(mark)));
            row.GetWidget<Button>("RemoveBtn").SetListener(() =>
            {
                // Personal marks can be removed at any rank; an alliance mark needs a status of at
                // least DeputyRank.
                if (Check(type != enBookmark.Union || Union.status >= UIWorldBookMark.DeputyRank, "msg_limite_chef"))
                    bookmarkCtl.RemoveBookmark(GetBookmarkId(mark), (int)type, null);
            });
            row.GetWidget<Button>("GoToBtn").SetListener(
                () => GoTo(mark.GetInt("k"), mark.GetInt("x"), mark.GetInt("y")));
        });
    }
}

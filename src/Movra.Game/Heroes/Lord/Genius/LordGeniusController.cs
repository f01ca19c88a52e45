namespace Movra.Game;

/// <summary>
/// The lord's talents. The lord has several talent pages, each with its own points and talents; one page is active.
/// </summary>
public class LordGeniusController : LordControllerBase
{
    private const string NextPagePath = "genius_page.unlock_genius_id";

    /// <summary>The names of the unlocked pages; an empty string for a page without a name.</summary>
    public List<string> geniusNameList { get; private set; } = [];

    /// <summary>Reloads the active page and the names of all pages from the server.</summary>
    public void GetLordGeniusInfo(XUIEventCallback? cb) => Request("LordAction.geniusView", null, reply =>
    {
        StorePage(reply, "genius_point", "genius_name");
        if (reply.GetInt("unlock_genius_id") is > 0 and var next)
            Store.UpdatePropertySet(new JsonTree { [NextPagePath] = next });
        geniusNameList = [.. reply.GetStringList("genius_name_list")];
        cb?.Callback(reply);
    });

    public void StudyGenius(string type, string genius_id, UIEventCallback? cb) =>
        LearnTalent(JsonTree.Create("type", type, "genius_id", genius_id), cb);

    /// <summary>Learns the prerequisite of a talent, up to the level that the talent requires.</summary>
    public void UnlockStudyGenius(string type, string genius_id, string unlock, UIEventCallback? cb) =>
        LearnTalent(JsonTree.Create("type", type, "genius_id", genius_id, "unlock", unlock), cb);

    /// <summary>Learns as many levels of a talent as possible.</summary>
    public void FullLevelGenius(string type, string genius_id, string max, UIEventCallback? cb) =>
        LearnTalent(JsonTree.Create("type", type, "genius_id", genius_id, "max", max), cb);

    /// <summary>Resets all talents of the active page and refunds their points.</summary>
    /// <param name="type">"1" uses a reset item, "2" pays with diamonds.</param>
    public void ResetLordGenius(string type, UIEventCallback? cb) =>
        Request("LordAction.geniusReset", JsonTree.Create("type", type), reply =>
        {
            Store.UpdatePropertySet(new JsonTree
            {
                ["genius_point"] = reply.GetInt("genius_point"),
                ["genius"] = new JsonTree(),
                ["genius_page.used_point"] = 0,
            });
            cb?.Invoke(reply);
        });

    public void GeniusPageView(UIEventCallback? cb) => Request("LordAction.geniusPageView", null, reply =>
    {
        geniusNameList =
            [.. reply.GetSubJsonTreeList("genius_pages_info").Select(static page => page.GetString("name"))];
        cb?.Invoke(reply);
    });

    public void GeniusPageRename(int page, string name, UIEventCallback? cb) =>
        Request("LordAction.geniusPageRename", JsonTree.Create("page_id", page, "name", name), reply =>
        {
            if (page == Store.GetInt("genius_page.current_page"))
                Store.UpdatePropertySet(new JsonTree { ["genius_page.genius_name"] = name });
            while (geniusNameList.Count < page)
                geniusNameList.Add("");
            geniusNameList[page - 1] = name;
            Object.FireEvent(CommonEventName.ChangeGeniusName, null);
            cb?.Invoke(reply);
        });

    /// <param name="type">1 stays on the current page; any other value switches to the new one.</param>
    /// <param name="show_message">Whether to ask the player to confirm the price first.</param>
    public void GeniusPageUnlock(int type, UIEventCallback? cb, bool show_message)
    {
        var nextPage = Store.GetInt(NextPagePath);
        var price = ConfigManager.GetConfig("kelda_genius_funtion", nextPage)?.GetInt("item_num.D") ?? -1;
        if (!show_message)
        {
            Unlock();
        }
        else if (price == -1)
        {
            GlobalManager.LogException(
                new KeyNotFoundException($"kelda_genius_funtion Config Not Found, id:{nextPage}"));
        }
        else
        {
            Object.Need<ZubShopController>().UseDiamond(
                price, Unlock, Localization.Get("Maincity_276"), ZubShopController.EUseDiamondTipFlag.NONE, true, true);
        }

        void Unlock() => Request("LordAction.geniusPageUnlock", null, reply =>
        {
            Store.UpdatePropertySet(new JsonTree { [NextPagePath] = Store.GetInt(NextPagePath) + 1 });
            geniusNameList.Add("");
            Object.FireEvent(CommonEventName.ChangeGeniusName, null);
            if (type == 1)
                cb?.Invoke(reply);
            else
                GeniusPageSwitch(reply.GetInt("new_page"), cb);
        });
    }

    public void GeniusPageSwitch(int page_id, UIEventCallback? cb) =>
        Request("LordAction.geniusPageSwitch", JsonTree.Create("page_id", page_id), reply =>
        {
            StorePage(reply, "not_use_point", "name");
            cb?.Invoke(reply);
        });

    protected override void OnStart()
    {
        base.OnStart();
        Store.SetPropertyChangeEventListenerNextFrameOnce("genius_point", nameof(CheckLordGeniusRed), this,
            CheckLordGeniusRed);
        NextFrameOnce(nameof(CheckLordGeniusRed), CheckLordGeniusRed);
        // Page 1 is always unlocked. Data that offers it for unlocking is out of date, so it is reloaded.
        if (Store.GetInt(NextPagePath) == 1)
            GetLordGeniusInfo(null);
    }

    private void CheckLordGeniusRed(XEvent e) =>
        RedPoints.SetHandleState("lord.genius", Store.GetInt("genius_point") > 0);

    private void LearnTalent(JsonTree form, UIEventCallback? cb) => Request("LordAction.studyGenius", form, reply =>
    {
        Store.UpdatePropertySet(new JsonTree
        {
            ["genius_point"] = reply.GetInt("genius_point"),
            ["genius." + reply.GetString("genius_id")] = reply.GetInt("genius_lv"),
            ["genius_page.used_point"] = reply.GetInt("used_point"),
        });
        cb?.Invoke(reply);
    });

    private void StorePage(JsonTree reply, string pointsKey, string nameKey) => Store.UpdatePropertySet(new JsonTree
    {
        ["genius_point"] = reply.GetInt(pointsKey),
        ["genius"] = reply.GetSubJsonTree("genius") ?? new JsonTree(),
        ["genius_page.current_page"] = reply.GetInt("current_page"),
        ["genius_page.used_point"] = reply.GetInt("used_point"),
        ["genius_page.genius_name"] = reply.GetString(nameKey),
    });
}

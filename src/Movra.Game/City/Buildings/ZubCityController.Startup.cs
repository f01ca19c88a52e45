namespace Movra.Game;

public partial class ZubCityController
{
    private readonly HashSet<int> m_flag_check_build_tips_list = [];

    // What the last full answer held, by the names of its digests.
    private readonly Dictionary<string, string> m_digests = [];

    /// <summary>Fetches the whole city anew; parts that haven't changed stay out of the answer.</summary>
    public void GetMainCity()
    {
        var request = new JsonTree();
        foreach (var (name, digest) in m_digests)
            request.SetString(name, digest);
        Request("CombienAction.getMainCity", request, reply =>
        {
            var isFresh = IsChanged(reply, "md5_city", "city_info", out var city);
            if (isFresh)
                SetMainCityData(city!);
            if (IsChanged(reply, "md5_soldier", "soldier_list", out var soldiers))
                SetSoliderList(soldiers!);
            if (IsChanged(reply, "md5_help", "group_help", out var help))
                Object.GetUnionController().SetCheckGroupHelpData(help!);
            Store.SetSubJsonTree("actAuthority", reply.GetSubJsonTree("actAuthority"));
            // Levels that were lowered already must not sink further.
            if (isFresh)
                CheckBuildStarTipLv();
        });
    }

    public void SetMainCityData(JsonTree city)
    {
        m_flag_check_build_tips_list.Clear();
        Store.UpdatePropertySet(new JsonTree { ["maincity"] = city });
    }

    /// <summary>
    /// Shows buildings as the player knows them: one level lower while they are being built or wait for a star to be
    /// confirmed. The levels have to be fresh from the server.
    /// </summary>
    public void CheckBuildStarTipLv()
    {
        var changes = new JsonTree();
        foreach (var (idu, building) in Buildings.ToList())
        {
            var level = building.GetInt("build_lv") - 1;
            if (building.GetInt("tips") > 0)
            {
                if (int.TryParse(idu, out var slot) && m_flag_check_build_tips_list.Add(slot))
                    changes[BuildingMember(idu, "build_lv")] = level;
            }
            else if (TryGetBuildOnUpgradeQueenData(idu) is { } queue)
            {
                changes[BuildingMember(idu, "build_lv")] = level;
                SetTiemrFreeBuilding(level, idu, queue.GetInt("time"));
            }
        }
        Store.UpdatePropertySet(changes);
    }

    /// <summary>The player has confirmed a star: the building shows its true level.</summary>
    public void RemoveBuildStarTipFlag(int build_idu)
    {
        Store.UpdatePropertySet(
            new JsonTree { [BuildingMember(Text(build_idu), "build_lv")] = GetBuildLvByIdu(Text(build_idu)) + 1 });
        m_flag_check_build_tips_list.Remove(build_idu);
    }

    /// <summary>Shows the effects of the stars that a building has and of the next one.</summary>
    public bool CheckStarEffectShow(string type, int star, int mStar, Widget widget)
    {
        var isShown = type != "star" || star <= Math.Max(mStar, 0) + 1;
        widget.Object.SetActive(isShown);
        return isShown;
    }

    public void ShowSurvey()
    {
        if (Object.GetOtherController().CheckCanSurvey())
            UIPrizeSurvery.Show();
    }

    protected override void OnStart()
    {
        base.OnStart();
        var socket = Object.GetComponent<ZubMsgDispatch>();
        socket?.RegisterHandler(ZubMsgNo.ACK_JAIL_CAPTURE_LORD, this, JailCount);
        socket?.RegisterHandler(ZubMsgNo.ACK_SYS_NOTICE_HELP, this, OnUnionHelp);
        CheckBuildStarTipLv();
        UIMgr.instance.eventService.SetEventListener("build_complete", this,
            e => ShowBuildCompleteMessage(e.ps.GetString("idu")));
        Store.SetPropertyChangeEventListener("soldier_list", this, _ => UpdateSoldierSqureInfo());
        UpdateSoldierSqureInfo();
        // An essence may wait for the castle that opens the alchemist.
        foreach (var path in (ReadOnlySpan<string>)[AlchemyPath, BuildingMember(CastleSlot, "build_lv")])
            Store.SetPropertyChangeEventListener(path, this, _ => CheckAlchemyRed());
        CheckAlchemyRed();
        Store.SetPropertyChangeEventListener(BoatPath, this, _ => CheckBoatRed());
        CheckBoatRed();
        FollowWall();
    }

    /// <summary>True when a section of a reply is there and differs from the last one.</summary>
    private bool IsChanged(JsonTree reply, string digestName, string section, out JsonTree? data)
    {
        var digest = reply.GetString(digestName);
        data = reply.GetSubJsonTree(section);
        if (m_digests.GetValueOrDefault(digestName) == digest)
            return false;
        m_digests[digestName] = digest;
        return data is not null;
    }
}

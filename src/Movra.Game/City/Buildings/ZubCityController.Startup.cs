namespace Movra.Game;

public partial class ZubCityController
{
    private readonly HashSet<int> m_slotsWithUnconfirmedStar = [];

    // The digests that the server sent last, by name, such as "md5_city". The server uses them to find out which
    // sections of the data have changed.
    private readonly Dictionary<string, string> m_digests = [];

    /// <summary>Reloads the city. The server leaves out sections that haven't changed.</summary>
    public void GetMainCity()
    {
        var request = new JsonTree();
        foreach (var (name, digest) in m_digests)
            request.SetString(name, digest);
        Request("CombienAction.getMainCity", request, reply =>
        {
            var isCityNew = TryGetChangedSection(reply, "md5_city", "city_info", out var city);
            if (isCityNew)
                SetMainCityData(city!);
            if (TryGetChangedSection(reply, "md5_soldier", "soldier_list", out var soldiers))
                SetSoliderList(soldiers!);
            if (TryGetChangedSection(reply, "md5_help", "group_help", out var help))
                Object.GetUnionController().SetCheckGroupHelpData(help!);
            Store.SetSubJsonTree("actAuthority", reply.GetSubJsonTree("actAuthority"));
            // Lowers the levels only if the city's data is new, because the stored levels are lowered already.
            if (isCityNew)
                CheckBuildStarTipLv();
        });
    }

    public void SetMainCityData(JsonTree city)
    {
        m_slotsWithUnconfirmedStar.Clear();
        Store.UpdatePropertySet(new JsonTree { ["maincity"] = city });
    }

    /// <summary>
    /// Lowers the stored level by one for buildings that are under construction or have an unconfirmed star. Expects
    /// the levels as the server has sent them.
    /// </summary>
    public void CheckBuildStarTipLv()
    {
        var changes = new JsonTree();
        foreach (var (slotId, building) in Buildings.ToList())
        {
            var level = building.GetInt("build_lv") - 1;
            if (building.GetInt("tips") > 0)
            {
                if (int.TryParse(slotId, out var slot) && m_slotsWithUnconfirmedStar.Add(slot))
                    changes[BuildingMember(slotId, "build_lv")] = level;
            }
            else if (TryGetBuildOnUpgradeQueenData(slotId) is { } queueEntry)
            {
                changes[BuildingMember(slotId, "build_lv")] = level;
                SetTiemrFreeBuilding(level, slotId, queueEntry.GetInt("time"));
            }
        }
        Store.UpdatePropertySet(changes);
    }

    /// <summary>Shows a building's true level after the player has confirmed its star.</summary>
    public void RemoveBuildStarTipFlag(int slotId)
    {
        Store.UpdatePropertySet(
            new JsonTree { [BuildingMember(Text(slotId), "build_lv")] = GetBuildLvByIdu(Text(slotId)) + 1 });
        m_slotsWithUnconfirmedStar.Remove(slotId);
    }

    /// <summary>
    /// Shows an effect, or hides it if it is of the type "star" and belongs to a star beyond the building's next one.
    /// Returns whether the effect is shown.
    /// </summary>
    public bool CheckStarEffectShow(string type, int star, int earnedStars, Widget widget)
    {
        var isShown = type != "star" || star <= Math.Max(earnedStars, 0) + 1;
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
        // The castle's level matters too, because it unlocks the alchemist.
        foreach (var path in (ReadOnlySpan<string>)[AlchemyPath, BuildingMember(CastleSlot, "build_lv")])
            Store.SetPropertyChangeEventListener(path, this, _ => CheckAlchemyRed());
        CheckAlchemyRed();
        Store.SetPropertyChangeEventListener(BoatPath, this, _ => CheckBoatRed());
        CheckBoatRed();
        TrackWallReports();
    }

    /// <summary>
    /// Returns whether a section of the reply has changed since the last reply, and stores its new digest.
    /// </summary>
    private bool TryGetChangedSection(JsonTree reply, string digestName, string section, out JsonTree? data)
    {
        var digest = reply.GetString(digestName);
        data = reply.GetSubJsonTree(section);
        if (m_digests.GetValueOrDefault(digestName) == digest)
            return false;
        m_digests[digestName] = digest;
        return data is not null;
    }
}

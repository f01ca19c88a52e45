namespace Movra.Game;

// The list of work in progress. It is refreshed from the store whenever work starts, changes or ends.
public partial class UIMain
{
    private bool m_openQueue = true;
    private bool on_update_queue_list;
    private bool is_set_next_frame_update;

    private XList? CellList => FindWidget<XList>("BuildQueueList");

    /// <summary>
    /// Refreshes the list of work in progress. A call during a refresh causes another refresh in the next frame.
    /// </summary>
    [Callable]
    public void UpdateQueueList()
    {
        if (on_update_queue_list)
        {
            if (is_set_next_frame_update)
                return;
            is_set_next_frame_update = true;
            NextFrame(_ =>
            {
                UpdateQueueList();
                is_set_next_frame_update = false;
            });
            return;
        }
        on_update_queue_list = true;
        try
        {
            FillQueueList();
        }
        finally
        {
            on_update_queue_list = false;
        }
    }

    /// <summary>Expands or collapses the list of work in progress.</summary>
    public void ShowQueueList(bool visible)
    {
        m_openQueue = visible;
        if (FindWidget<Widget>("queue/flag") is { } flag)
        {
            flag.Transform.LocalEulerAngles = new Vector3(0, visible ? 0 : 180, 0);
            flag.Left = visible ? (flag.ParentBox?.Width ?? 0) + 4 : 0;
        }
        FindChild("queue/widget")?.SetScale(new Vector3(1, visible ? 1 : 0, 1));
    }

    public void ShowQueueView(XEvent e)
    {
        if (!ReferenceEquals(e.ps, JsonTree.Empty))
            ShowQueueList(e.ps.GetBool("isShow"));
    }

    private void FillQueueList()
    {
        if (CellList is not { } list)
            return;
        // The whole left area is hidden while the player places a building.
        SetActive("queue", FindChild("LeftBox") is { ActiveSelf: true });
        list.Clear();
        if (m_uiState != World)
        {
            AddBuildingCells();
            AddResearchCell();
            AddWallCells();
            AddTroopCells();
            AddShelterCell();
        }
        AddHospitalCell();
        AddDiamondCell();
        AddMarchCells();
        AddRallyCells();
        AddUnionTaskCell();
        AddForgingCell();
        AddAlchemyCell();
        if (m_uiState == World && list.count == 0)
            SetActive("queue", false);
    }

    private void AddBuildingCells()
    {
        var city = Player.GetZubCityController();
        var isAnyBuilderBusy = false;
        foreach (var (_, value) in city.BuildingQueueList)
        {
            if (value is not JsonTree queue)
                continue;
            if (!city.BuildOnUpgrade(queue))
            {
                city.CheckBuildUpgradeOver();
            }
            else if (city.GetBuildByIdu(queue.GetString("build_idu")) is { } building)
            {
                AddCell().Object.CheckAddComponent<XQueueItemBuilding>().data = JsonTree.Create("buildQueue", queue,
                    "building", building);
                isAnyBuilderBusy = true;
            }
        }
        if (!isAnyBuilderBusy)
        {
            AddCell().Object.CheckAddComponent<XQueueItemBuilding>().data = null;
            return;
        }
        Player.GetGuideController().SetHandleState("queue.build", false);
        // Use a plain cell for the idle builder, because an XQueueItemBuilding would take the guide's arrow from the
        // busy builder.
        if (city.GetIdleBuildingQueue() != 0)
            AddCell().ShowIdle(XQueueItemBuilding.Icon, Text(XQueueItemBuilding.IdleText));
    }

    private void AddResearchCell()
    {
        var city = Player.GetZubCityController();
        if (city.isUnlockBuilding("20") && city.GetBuildLv(EnumBuildName.Institute) >= 1)
            AddCell().Object.CheckAddComponent<XQueueItemTech>().data = null;
    }
}

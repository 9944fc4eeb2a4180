/*
 * Checks how layout text becomes nodes: mistakes are reported with their place, views are bound to
 * named parts, and templates and reused layouts build copies. The tests feed elements to Show,
 * which wraps them in a Dialog and refreshes the display, and then look at the finished nodes and
 * at Mistakes. That list fills through the host's asset failure event, so comparing it exactly
 * also proves that nothing else went wrong. SampleView and RowView supply the fields that
 * Layouts.Bind matches by name.
 */
using Varrowmede.Engine.Ui;

namespace Varrowmede.Engine.Tests.Ui;

public sealed class LayoutTests : InterfaceFixture
{
    [Theory]
    [InlineData("<Imagine/>", "test(2,2): there is no element <Imagine>.")]
    [InlineData("<Image sprit=\"ui/panel\"/>", "test(2,2): <Image> has no attribute 'sprit'.")]
    [InlineData("<Image sprite=\"ui/pannel\"/>", "test(2,2): there is no sprite 'ui/pannel'.")]
    [InlineData("<Text font=\"big\"/>", "test(2,2): 'big' in 'font' is no number.")]
    [InlineData("<Text style=\"tittle\"/>", "test(2,2): there is no style 'tittle' for <Text>.")]
    [InlineData("<Node anchor=\"middle\"/>", "test(2,2): 'anchor' knows left, right, top, bottom, wide, tall and fill, not 'middle'.")]
    [InlineData("<Use layout=\"layouts/none\"/>", "test(2,2): there is no layout 'layouts/none'.")]
    [InlineData("<Node><clip name=\"open\"><track what=\"move\" keys=\"0 1 | 0 2\"/></clip></Node>", "test(2,26): the key at 0 comes after the one at 0.")]
    public void A_mistake_names_its_place_and_leaves_the_rest_standing(string element, string mistake)
    {
        var root = Show(element + "<Text name=\"next\" text=\"still here\"/>");

        Assert.Equal([mistake], Mistakes);
        Assert.Equal("still here", root.Find("next")!.Get<Text>()!.Value);
        Assert.Equal(mistake, root.Find("mistake")!.Get<Text>()!.Value);
    }

    [Fact]
    public void A_view_gets_its_named_parts_and_tells_what_is_missing()
    {
        // The row's txtName comes first in the text, yet the outer view must take its own, as
        // names inside a nested view belong to that view.
        var view = Layouts.Bind<SampleView>(Show("""
            <Column name="list">
              <Node name="row"><Text name="txtName" text="first"/><Image name="star"/><Image name="star"/></Node>
            </Column>
            <Text name="txtName" text="own"/>
            """));

        Assert.Equal("own", view.txtName.Value);
        Assert.Equal("first", view.row.txtName.Value);
        Assert.Equal(2, view.row.star.Count);
        Assert.Null(view.maybe);
        Assert.Equal(["test: SampleView needs a Button named 'btnClose'."], Mistakes);
        // A missing required part is reported but filled all the same, so using it must not throw.
        view.btnClose.Click();
    }

    [Fact]
    public void A_row_is_copied_with_its_view_and_points_at_its_own_parts()
    {
        var view = Layouts.Bind<SampleView>(Show("""
            <Text name="txtName"/><Button name="btnClose"/>
            <Column name="list"><Node name="row" active="no"><Text name="txtName" text="first"/></Node></Column>
            """));
        view.row.txtName.Value = "changed";
        // The template builds from the values of the layout, so the change to the living row must
        // not reach the copy.
        var copy = view.row.Node.Template!.Build(view.list).Get<RowView>()!;

        Assert.Equal("first", copy.txtName.Value);
        Assert.Same(copy.Node, copy.txtName.Node.Parent);
        Assert.False(copy.Node.ActiveSelf);
        Assert.Equal("first", copy.Node.Template!.Build(view.list).Get<RowView>()!.txtName.Value);
    }

    [Fact]
    public void A_layout_serves_others_with_changes_and_guests()
    {
        var root = Show("""
            <Use layout="layouts/kit/panel" name="mine" box="100 100 400 500" txtTitle.text="Title">
              <Text name="guest" text="inside" inset="0"/>
            </Use>
            <Use layout="layouts/kit/panel" txtTitel.text="x"/>
            """);

        var panel = root.Find("mine")!;
        Assert.Equal(400, panel.Rect!.Size.X);
        Assert.Equal("Title", panel.Find("txtTitle")!.Get<Text>()!.Value);
        Assert.Equal("content", panel.Find("guest")!.Parent!.Name);
        // Inset 0 fills the content node, which is 96 narrower than the panel: 400 - 96 = 304.
        Assert.Equal(304, panel.Find("guest")!.Rect!.Size.X);
        Assert.Equal(["test(5,2): 'layouts/kit/panel' has no node for 'txtTitel.text'."], Mistakes);

        var copy = panel.Template!.Build(root);
        Assert.Equal("inside", copy.Find("guest")!.Get<Text>()!.Value);
    }

    private sealed class SampleView : View
    {
        public required Text txtName;
        public required Button btnClose;
        public required RowView row;
        public required Node list;
        /// <summary>
        /// Being nullable makes a part optional: it stays null and no mistake is reported, unlike
        /// btnClose.
        /// </summary>
        public Image? maybe;
    }

    private sealed class RowView : View
    {
        public required Text txtName;
        public required List<Image> star;
    }
}

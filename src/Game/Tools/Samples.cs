/*
 * Builds an argument or instance for a type by reflection, so that code which needs one can be run
 * without data written by hand. Make picks a constructor and has Of fill its parameters; Of tries
 * its simpler sources first and then turns back to Make, so the two call each other until nothing
 * is left to fill. The player, the tables and the battle are read at the moment of the call, so
 * the same type can give different things later.
 */
using System.Collections;
using System.Linq.Expressions;
using System.Reflection;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Screen;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Ui;

namespace Varrowmede.Tools;

/// <summary>The simplest thing of any type, to try out what takes one.</summary>
internal static class Samples
{
    private const int SomeMaterial = 3001;

    /// <summary>Where an empty one would show nothing, or be refused.</summary>
    private static readonly Dictionary<Type, Func<object?>> better = new()
    {
        [typeof(string)] = () => "",
        [typeof(int)] = () => 1,
        [typeof(KTableEvent.Entry)] = () => SomeEvent,
        [typeof(UserData)] = () => UserData.Current,
        [typeof(GameItem)] = () => new GameItem(SomeMaterial, 5),
        [typeof(LocalMail)] = () => new LocalMail
        {
            Id = "sample", Title = "A letter", Message = "It says what letters say.",
            Rewards = { new GameItemInternal { ItemId = SomeMaterial, Count = 5 } },
        },
    };

    public static KTableEvent.Entry SomeEvent => KTableManager.GetEvent().FindByMode(GameMode.Tower).First();

    /// <summary>The battle that is fought now.</summary>
    public static BattleScene? Battle =>
        KUIManager.Instance.FindDialog<GameDialog>()?.Scene is { Phase: not BattlePhase.FINISHED } fought ? fought : null;

    /// <summary>Makes something with the shortest of its constructors.</summary>
    public static object Make(Type type)
    {
        // A constructor that takes its own type, such as a record's copy constructor, is passed
        // over, or Make would ask for another of the same without end.
        var constructor = type.GetConstructors(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(made => made.GetParameters().All(parameter => parameter.ParameterType != type))
            .MinBy(made => made.GetParameters().Length)!;
        return constructor.Invoke([.. constructor.GetParameters().Select(Of)]);
    }

    /// <summary>
    /// The parameter is asked before its type: count = 3 gives 3, string? gives null, and a plain
    /// int goes on to the other Of and becomes 1.
    /// </summary>
    private static object? Of(ParameterInfo parameter) =>
        parameter.HasDefaultValue ? parameter.DefaultValue
        : new NullabilityInfoContext().Create(parameter).ReadState == NullabilityState.Nullable ? null
        : Of(parameter.ParameterType);

    private static object? Of(Type type)
    {
        // Has to come before the value types below, or an int would come out as 0 instead of 1.
        if (better.TryGetValue(type, out var make))
            return make();
        if (typeof(BattleScene).IsAssignableFrom(type))
            return Battle;
        if (type.IsValueType)
            return Activator.CreateInstance(type);
        if (typeof(Delegate).IsAssignableFrom(type))
            return NothingToDo(type);
        return ListOf(type) ?? RowOf(type) ?? Make(Concrete(type));
    }

    private static Delegate NothingToDo(Type type)
    {
        var call = type.GetMethod("Invoke")!;
        var parameters = call.GetParameters().Select(parameter => Expression.Parameter(parameter.ParameterType));
        // The body ignores its parameters and gives the default of the return type: a Func of int
        // answers 0, an Action does nothing.
        return Expression.Lambda(type, Expression.Default(call.ReturnType), parameters).Compile();
    }

    /// <summary>A list of one; null when the type is none.</summary>
    private static IList? ListOf(Type type)
    {
        var element = type.GetElementType() ?? type.GetGenericArguments().FirstOrDefault();
        if (element == null || !type.IsAssignableTo(typeof(IEnumerable)))
            return null;

        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(element))!;
        list.Add(Of(element));
        // A List also serves where IEnumerable or IReadOnlyList is asked for; only an array has to
        // be copied out of it.
        if (!type.IsArray)
            return list;

        var array = Array.CreateInstance(element, 1);
        list.CopyTo(array, 0);
        return array;
    }

    /// <summary>The first row that some table has of this type.</summary>
    private static KTableEntry? RowOf(Type type) =>
        KTableManager.Instance.Tables.Values.Select(table => table.Rows.FirstOrDefault()).FirstOrDefault(type.IsInstanceOfType);

    /// <summary>
    /// For an interface or abstract class the first concrete type that fits is taken from these two
    /// assemblies; First throws when there is none.
    /// </summary>
    private static Type Concrete(Type type) => !type.IsAbstract ? type
        : new[] { typeof(Samples).Assembly, typeof(PBUserData).Assembly }.SelectMany(assembly => assembly.GetTypes())
            .First(other => other is { IsAbstract: false } && type.IsAssignableFrom(other));
}

/*
 * Checks the service container: which classes it makes, in what order, how it fills constructor
 * parameters, fields and properties, and what it says when it can't. The nested types are small
 * services, each with one trait to test, and a test picks the ones it wants through Layer.With or
 * Layer.Start. Layer.Get and MySingletonService then show what was built. Because services are
 * made only when reached, the tests on creation and failure depend on when something is first
 * asked for.
 */
namespace SdkTests;

public class ContainerTests
{
    public interface IWallet : IMySingleton;
    public interface ILink;

    public class Purse : IWallet;
    public class Pouch : IWallet;
    /// <summary>
    /// A marked class wins over unmarked ones, and a higher number wins over the plain mark, so
    /// Safe beats Till. Safe and Vault tie, which is an error for a service that needs an IWallet.
    /// </summary>
    [Primary] public class Till : IWallet;
    [Primary(5)] public class Safe : IWallet;
    [Primary(5)] public class Vault : IWallet;
    [NoAutoCreate] public class Prop : IWallet;

    public record Shop(IWallet wallet) : IMySingleton;
    /// <summary>
    /// CanBeNull is what makes the slot optional. The question mark alone doesn't, as Booth shows,
    /// whose nullable field still fails the build.
    /// </summary>
    public record Stall([CanBeNull] IWallet? wallet) : IMySingleton;
    public record Kiosk(ICollection<IWallet> wallets) : IMySingleton;

    public record Top(Middle middle) : IMySingleton, ILink;
    public record Middle(Bottom bottom) : IMySingleton, ILink;
    public record Bottom : IMySingleton, ILink;

    /// <summary>
    /// Hen and Egg need each other, and Farm leads into the ring. Bottom can be made, so it must
    /// not appear in the reported path Farm-&gt;Hen-&gt;Egg-&gt;Hen.
    /// </summary>
    public record Farm(Hen hen) : IMySingleton;
    public record Hen(Bottom bottom, Egg egg) : IMySingleton;
    public record Egg(Bottom bottom, Hen hen) : IMySingleton;

    /// <summary>
    /// Takes the same links twice, by constructor in creating order and by field in destroying
    /// order, with a dictionary keyed by concrete type besides.
    /// </summary>
    public class Chain : MySingleton<Chain>, IPostConstruct
    {
        [Inject, SingletonSorting(SortingOrder.DESTROYING)] public List<ILink> Downwards = [];
        public ILink[] Upwards = [];
        public int SeenAfterConstruction;

        public Chain() => throw new InvalidOperationException("The marked constructor must be used.");

        [SingletonConstructor]
        public Chain([SingletonSorting(SortingOrder.CREATING)] ILink[] links) => Upwards = links;

        [Inject] public IDictionary<Type, IWallet>? Wallets { get; private set; }

        /// <summary>
        /// Runs after the fields and properties are filled, so it can count them: 3 links + 1
        /// wallet = 4. In the constructor they would still be unfilled.
        /// </summary>
        public void OnPostConstruct() => SeenAfterConstruction = Downwards.Count + Wallets!.Count;
    }

    public class Sealed : IMySingleton
    {
        [Inject] public IWallet? Wallet => null;
    }

    public class Booth : IMySingleton
    {
        [Inject] public IWallet? wallet;
    }

    /// <summary>
    /// The return type of Sew makes Purse a service, so naming Purse itself as well gives it two
    /// sources.
    /// </summary>
    public class Mint : ISingletonSupplier
    {
        public Purse Sew() => new();
    }

    public class Broken : IMySingleton
    {
        public Broken()
        {
            // The entry is made before the throw, so the diary counts the attempts.
            Layer.Diary.Add("tried");
            throw new IOException("no disk");
        }
    }

    [Fact]
    public void ServicesComeAfterWhatTheyNeedAndFillEveryKindOfSlot() => Rig.Run(() =>
    {
        Layer.With(typeof(Chain), typeof(Top), typeof(Middle), typeof(Bottom), typeof(Purse));
        ILink[] upwards = [Layer.Get<Bottom>(), Layer.Get<Middle>(), Layer.Get<Top>()];
        Assert.Same(upwards[1], Layer.Get<Top>().middle);
        Assert.Equal(upwards, Chain.Instance.Upwards);
        Assert.Equal(upwards.Reverse(), Chain.Instance.Downwards);
        Assert.Equal(upwards, MySingletonService.ChildInstancesInitOrder<ILink>());
        Assert.Equal(upwards.Reverse(), MySingletonService.ChildInstancesDestroyOrder<ILink>());
        Assert.Same(Layer.Get<Purse>(), Chain.Instance.Wallets![typeof(Purse)]);
        Assert.Equal(4, Chain.Instance.SeenAfterConstruction);

        ILink[] shuffled = [upwards[1], upwards[0], upwards[2]];
        // Sorts the array in place, from any starting order.
        MySingletonService.SortDestroyOrder(shuffled);
        Assert.Equal(upwards.Reverse(), shuffled);

        var infos = MySingletonService.Infos;
        // The orders run from 1 without a gap, and each dependency has a lower number than the
        // service that needs it.
        Assert.Equal(Enumerable.Range(1, infos.Count), infos.Values.Select(info => info.DependencyOrder));
        Assert.All(infos.Values, info =>
            Assert.All(info.Dependencies, need => Assert.True(infos[need].DependencyOrder < info.DependencyOrder)));
    });

    [Theory]
    [InlineData(typeof(Purse), typeof(Purse), typeof(Prop))]
    [InlineData(typeof(Till), typeof(Purse), typeof(Till), typeof(Pouch))]
    [InlineData(typeof(Safe), typeof(Till), typeof(Safe), typeof(Purse))]
    [InlineData(typeof(Purse), typeof(Mint))]
    public void OneServiceIsChosenForAnInterface(Type chosen, params Type[] services) => Rig.Run(() =>
    {
        // Shop is added so that injection and a direct lookup can be seen to give the same
        // instance.
        Layer.With([typeof(Shop), .. services]);
        Assert.IsType(chosen, Layer.Get<IWallet>());
        Assert.Same(Layer.Get<IWallet>(), Layer.Get<Shop>().wallet);
    });

    [Fact]
    public void AMissingOrAmbiguousServiceIsNotFound() => Rig.Run(() =>
    {
        Layer.With(typeof(Stall));
        Assert.Null(Layer.Get<Stall>().wallet);
        Assert.False(MySingletonService.TryGetInstance<IWallet>(out _));

        Rig.Restart();
        Layer.With(typeof(Purse), typeof(Pouch));
        // Two equal candidates don't stop the build while no service needs an IWallet; only the
        // lookup fails. With Shop present the same pair is a build error.
        Assert.Equal("No Singleton of type IWallet can by found", Assert.Throws<SingletonException>(Layer.Get<IWallet>).Message);
    });

    [Theory]
    [InlineData("Singleton deadlock detected: Farm->Hen->Egg->Hen", typeof(Farm), typeof(Hen), typeof(Egg), typeof(Bottom))]
    [InlineData("Resolving constructor .ctor of Shop failed: type IWallet of field wallet failed : "
        + "No singletons are founded suitable for IWallet", typeof(Shop))]
    [InlineData("Resolving field wallet of Booth failed: type IWallet failed : No singletons are founded suitable for IWallet", typeof(Booth))]
    [InlineData("multiple singletons are founded suitable for IWallet: Purse, Pouch", typeof(Shop), typeof(Purse), typeof(Pouch))]
    [InlineData("multiple custom singletons are founded suitable for IWallet: Safe, Vault",
        typeof(Shop), typeof(Safe), typeof(Till), typeof(Vault))]
    [InlineData("failed : Resolving constructor .ctor of Kiosk failed: type ICollection`1 of field wallets can't be resolved", typeof(Kiosk))]
    [InlineData("Property Wallet of InjectAttribute SdkTests.ContainerTests+Sealed is not writable", typeof(Sealed))]
    [InlineData("Multiple sources generating shell of type SdkTests.ContainerTests+Purse", typeof(Mint), typeof(Purse))]
    public void AContainerThatCannotBeBuiltSaysWhy(string message, params Type[] services) => Rig.Run(() =>
    {
        Rig.ExpectLog(message);
        // Start itself doesn't throw. The failure is logged and then thrown by later lookups, even
        // for a service that has nothing to do with the cause.
        Layer.Start(services);
        Assert.Contains(message, Assert.ThrowsAny<Exception>(Layer.Get<IDataPool>).Message);
    });

    [Fact]
    public void AServiceIsMadeOnlyWhenReachedAndItsFailureIsRemembered() => Rig.Run(() =>
    {
        Layer.With(typeof(Broken));
        // The walk is lazy: the diary stays empty until First asks for an element.
        var walk = MySingletonService.ChildInstancesInitOrder<Broken>();
        Assert.Empty(Layer.Diary);

        Rig.ExpectLog("[services] Broken could not be made");
        // Both lookups throw the same exception object, so the constructor ran once and its
        // failure was kept.
        Assert.Same(Assert.Throws<IOException>(() => walk.First()), Assert.Throws<IOException>(Layer.Get<Broken>));
        Assert.Equal(["tried"], Layer.Diary);
    });

    [Fact]
    public void EveryShippedServiceCanBeMadeAndTheFilePoolIsSwitchedOff() => Rig.Run(() =>
    {
        // ToList is what makes the services, since the walk creates them only as it is read.
        Assert.NotEmpty(MySingletonService.ChildInstancesInitOrder<IMySingleton>().ToList());
        Assert.IsType<Tarvik.Services.SaveLoadLibPool>(Layer.Get<IDataPool>());
        Assert.False(MySingletonService.TryGetInstance<ZDataPool>(out _));
        Assert.Equal("ZGameObj", GlobalThreadPool.Instance.Node.Name);
        Assert.Equal(typeof(ApkInfo), ZReflection.Instance.GetTypeBySimpleName("ApkInfo"));
        Assert.Null(ZReflection.Instance.GetTypeByFullName(typeof(AccountInfo).FullName!));
    });
}
